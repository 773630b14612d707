import type { EmploymentType, PeopleSearchRequest } from '@vandrel/people/search';
import { deburr } from 'es-toolkit';

export type WorkerKind = 'EMPLOYEE' | 'CONTRACTOR';

/** The number of employees above which a company gets no list. */
const largeClientSize = 500;
const longestSearch = 365;
const employmentStatuses = [
  'ACTIVE',
  'INACTIVE',
  'TERMINATED',
  'TRANSFERRED',
  'IN_PROGRESS',
  'PENDING_EMPLOYMENT',
];

/**
 * Returns the search text in the characters that the service understands. It finds "García" only as
 * "Garcia", and "O’Neil" only with a straight apostrophe.
 */
const plainWords = (typed: string): string =>
  deburr(typed)
    .replaceAll('’', "'")
    .replace(/[^ -~]|[<>]/g, '')
    .slice(0, longestSearch);

function typesOf(kinds: readonly WorkerKind[]): EmploymentType[] {
  if (kinds.length === 0) return ['EMPLOYEE', 'INDEPENDENT_CONTRACTOR', 'CONTRACTOR'];
  return [
    ...(kinds.includes('CONTRACTOR') ? (['INDEPENDENT_CONTRACTOR', 'CONTRACTOR'] as const) : []),
    ...(kinds.includes('EMPLOYEE') ? (['EMPLOYEE'] as const) : []),
  ];
}

export function searchRequestOf(
  caid: string,
  kinds: readonly WorkerKind[],
  typed: string,
): PeopleSearchRequest {
  const searchText = plainWords(typed).trim();
  return {
    largeClientSize,
    caids: [caid],
    filters: { workersFilter: { employmentTypes: typesOf(kinds), employmentStatuses } },
    ...(searchText && { searchText }),
  };
}
