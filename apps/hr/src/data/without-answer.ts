import { inLanguage } from '@vandrel/framework/answers';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { DataError, RestOperationError } from '@vandrel/framework/errors';
import type { ServiceOptions } from '@vandrel/framework/rest-service';

/** For calls that are answered with nothing, such as those that delete something: a page to sign in, say, has deleted nothing. */
export const withoutAnswer: ServiceOptions = {
  ...inLanguage,
  read({ data }: OperationResponse) {
    if (data) throw new DataError('The service has not said that it is done.');
  },
};

/** For what is deleted: the answer to an earlier try may have been lost. */
export const orGone = (removal: Promise<unknown>) =>
  removal.catch((error) => {
    if (!(error instanceof RestOperationError) || error.causedBy.status !== 404) throw error;
  });
