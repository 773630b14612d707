import type { EmploymentType, PeopleSearchRequest } from '@vandrel/people/search';
import { deburr } from 'es-toolkit';

export type WorkerKind = 'EMPLOYEE' | 'CONTRACTOR';

/** The number of employees above which a company gets no list. */
const largeClientSize = 500;
const maxSearchLength = 365;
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
const searchableText = (typed: string): string =>
  deburr(typed)
    .replaceAll('’', "'")
    .replace(/[^ -~]|[<>]/g, '')
    .slice(0, maxSearchLength);

function employmentTypesOf(kinds: readonly WorkerKind[]): EmploymentType[] {
  if (kinds.length === 0) return ['EMPLOYEE', 'INDEPENDENT_CONTRACTOR', 'CONTRACTOR'];
  const types: EmploymentType[] = [];
  if (kinds.includes('CONTRACTOR')) types.push('INDEPENDENT_CONTRACTOR', 'CONTRACTOR');
  if (kinds.includes('EMPLOYEE')) types.push('EMPLOYEE');
  return types;
}

export function searchRequestOf(
  caid: string,
  kinds: readonly WorkerKind[],
  typed: string,
): PeopleSearchRequest {
  const searchText = searchableText(typed).trim();
  return {
    largeClientSize,
    caids: [caid],
    filters: { workersFilter: { employmentTypes: employmentTypesOf(kinds), employmentStatuses } },
    ...(searchText && { searchText }),
  };
}
