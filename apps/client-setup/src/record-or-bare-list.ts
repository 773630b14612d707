import { mapAnswer, rows } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import type { CallDefinition } from '@vandrel/framework/rest-service';

/**
 * For requests that return one record with a list. If the record has nothing else, the service may
 * return only the list. It is recognized by a member that each of its rows has.
 */
export const recordOrBareList = <Given extends any[], Found extends object>(
  call: CallDefinition<(...given: Given) => Promise<Found>>,
  listName: keyof Found,
  rowMember: string,
) =>
  mapAnswer(rows(call), (records): Found => {
    const [first] = records;
    if (!first) throw new DataError('The service has answered with nothing.');
    const isBareList = rowMember in first;
    return isBareList ? ({ [listName]: records } as Found) : first;
  });
