import { expect, test } from 'vitest';
import { searchRequestOf, type WorkerKind } from './search-request';

test.each<[kinds: WorkerKind[], typed: string, types: string[], searchText: string | undefined]>([
  [[], '   ', ['EMPLOYEE', 'INDEPENDENT_CONTRACTOR', 'CONTRACTOR'], undefined],
  [['EMPLOYEE'], 'García', ['EMPLOYEE'], 'Garcia'],
  [
    ['CONTRACTOR'],
    "O'Neil, Søren <b>",
    ['INDEPENDENT_CONTRACTOR', 'CONTRACTOR'],
    "O'Neil, Soren b",
  ],
  [['EMPLOYEE'], 'O’Neil', ['EMPLOYEE'], "O'Neil"],
  [
    ['EMPLOYEE', 'CONTRACTOR'],
    '日本',
    ['INDEPENDENT_CONTRACTOR', 'CONTRACTOR', 'EMPLOYEE'],
    undefined,
  ],
])(
  'Converts a search for people of the kinds %s with the text "%s"',
  (kinds, typed, employmentTypes, searchText) => {
    const { filters, ...request } = searchRequestOf('A1', kinds, typed);
    expect(filters.workersFilter.employmentTypes).toEqual(employmentTypes);
    expect(request.searchText).toEqual(searchText);
  },
);
