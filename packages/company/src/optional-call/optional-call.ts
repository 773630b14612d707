import { isMissing } from '@vandrel/framework/errors';
import type { CallDefinition } from '@vandrel/framework/rest-service';

/**
 * Returns `otherwise` if the firm doesn't have this service. Use it for data that a screen doesn't
 * need.
 */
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
