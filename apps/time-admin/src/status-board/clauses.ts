import type { Sort } from '@vandrel/framework/list';

const names = ['LastName', 'FirstName', 'EmpIdentifier'];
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
  return ordered(names, sort?.by === 'employee' ? sort.direction : 'asc');
}

/**
 * Returns the sort order for punches. Within the same time, names are sorted in the opposite
 * direction.
 */
export function orderOfPunches(sort: Sort | undefined): string {
  if (sort?.by === 'employee') return ordered(names, sort.direction);
  const direction = sort?.by === 'datetime' ? sort.direction : 'desc';
  return `TransactionDateTime ${direction}, ${ordered(names, opposites[direction])}`;
}

/**
 * Returns a filter that matches any of the chosen options, or `undefined` if none is chosen. The
 * order is always the same, whichever was chosen first.
 */
export function oneOf<Id extends string>(
  field: string,
  offered: Record<Id, { code: number }>,
  chosen: readonly Id[],
): string | undefined {
  const clauses = (Object.keys(offered) as Id[])
    .filter((id) => chosen.includes(id))
    .map((id) => `${field} eq ${offered[id].code}`);
  return clauses.length > 0 ? clauses.join(' OR ') : undefined;
}
