import { mapAnswer, rows } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import type { CallDefinition } from '@vandrel/framework/rest-service';

/**
 * For requests that return one record with a `list`. If the record has nothing else, the service
 * may return only the list. Its rows are recognized by their `member`.
 */
export const recordOrBareList = <Given extends any[], Found extends object>(
  row: CallDefinition<(...given: Given) => Promise<Found>>,
  list: keyof Found,
  member: string,
) =>
  mapAnswer(rows(row), (found): Found => {
    const [first] = found;
    if (!first) throw new DataError('The service has answered with nothing.');
    return member in first ? ({ [list]: found } as Found) : first;
  });
