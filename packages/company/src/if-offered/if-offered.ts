import { isMissing } from '@vandrel/framework/errors';
import type { Row } from '@vandrel/framework/rest-service';

/** For what a screen can do without: where the firm has no such service, it answers so. */
export const ifOffered =
  <Given extends any[], Answer, Otherwise>(
    row: Row<(...given: Given) => Promise<Answer>>,
    otherwise: Otherwise,
  ): Row<(...given: Given) => Promise<Answer | Otherwise>> =>
  (service) => {
    const call = row(service);
    return (...given) =>
      call(...given).catch((error) => {
        if (!isMissing(error)) throw error;
        return otherwise;
      });
  };
