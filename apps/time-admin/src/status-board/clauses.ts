import type { Sort } from '@vandrel/framework/list';

const nameFields = ['LastName', 'FirstName', 'EmpIdentifier'];
const ordered = (fields: readonly string[], direction: string) =>
  fields.map((field) => `${field} ${direction}`).join(', ');
const opposites = { asc: 'desc', desc: 'asc' } as const;

export function orderOfPeople(sort: Sort | undefined): string {
  const field = {
    status: 'StatusType',
    datetime: 'TransactionDateTime',
    approachingOvertime: 'OvertimeSecs',
  }[sort?.by ?? ''];
  if (field) return `${field} ${sort!.direction}`;
  return ordered(nameFields, sort?.by === 'employee' ? sort.direction : 'asc');
}

/**
 * Returns the sort order for punches. Within the same time, names are sorted in the opposite
 * direction.
 */
export function orderOfPunches(sort: Sort | undefined): string {
  if (sort?.by === 'employee') return ordered(nameFields, sort.direction);
  const direction = sort?.by === 'datetime' ? sort.direction : 'desc';
  return `TransactionDateTime ${direction}, ${ordered(nameFields, opposites[direction])}`;
}

/**
 * Returns a filter that matches any of the chosen options, or `undefined` if none is chosen. The
 * order is always the same, whichever was chosen first.
 */
export function oneOf<Id extends string>(
  field: string,
  options: Record<Id, { code: number }>,
  chosenIds: readonly Id[],
): string | undefined {
  const clauses = (Object.keys(options) as Id[])
    .filter((id) => chosenIds.includes(id))
    .map((id) => `${field} eq ${options[id].code}`);
  return clauses.length > 0 ? clauses.join(' OR ') : undefined;
}
