import { mapAnswer, rows } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import type { CallDefinition } from '@vandrel/framework/rest-service';

/** One record around a `list`, of which each row has that `member`: where there is nothing else, the list may also come alone. */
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
