import { isMissing } from '@vandrel/framework/errors';
import type { CallDefinition } from '@vandrel/framework/rest-service';

/** For what a screen can do without: where the firm has no such service, it answers so. */
export const optionalCall =
  <Given extends any[], Answer, Otherwise>(
    row: CallDefinition<(...given: Given) => Promise<Answer>>,
    otherwise: Otherwise,
  ): CallDefinition<(...given: Given) => Promise<Answer | Otherwise>> =>
  (service) => {
    const call = row(service);
    return (...given) =>
      call(...given).catch((error) => {
        if (!isMissing(error)) throw error;
        return otherwise;
      });
  };
