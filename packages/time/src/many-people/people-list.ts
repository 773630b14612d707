import { lastNameFirst } from '@vandrel/core/person-name';
import { loadedOptionsFilter } from '@vandrel/framework/filters';
import { type List, list } from '@vandrel/framework/list';
import { uniq } from 'es-toolkit';
import { employmentFilter, employmentStatusesByChoice } from '../filters/filters';
import type { ManyPerson } from './action';

export const nameOf = ({ LastName, FirstName }: ManyPerson): string =>
  lastNameFirst(LastName, FirstName);

const idPrefix = 'vandrel.app.time.many.people';
const statuses = Object.keys(
  employmentStatusesByChoice,
) as (keyof typeof employmentStatusesByChoice)[];
const statusOf = ({ Status }: ManyPerson) =>
  statuses.find((one) =>
    (employmentStatusesByChoice[one] as readonly unknown[]).includes(Status),
  ) ?? ('active' as const);

export type PeopleListController = List<ManyPerson, any>;

/**
 * The people who can be selected. All are loaded at once, so that "select all" selects every match.
 * The selection stays when the user returns to this step.
 */
export function peopleList(
  load: () => PromiseLike<readonly ManyPerson[]>,
  isBrief = false,
): PeopleListController {
  let all: readonly ManyPerson[] = [];
  return list<ManyPerson>()({
    key: ({ UserID }) => `${UserID}`,
    load: async () => {
      all = await load();
      return all;
    },
    columns: {
      name: { text: `${idPrefix}.name`, value: nameOf, sort: 'asc', search: true },
      number: {
        text: `${idPrefix}.number`,
        value: ({ EmpIdentifier }) => EmpIdentifier,
        search: true,
        sort: 'asc',
      },
      ...(!isBrief && {
        unit: {
          text: 'vandrel.app.time.shared.filter.organization',
          value: ({ HomeOrgDisplayName }: ManyPerson) => HomeOrgDisplayName,
          sort: 'asc' as const,
          search: true,
        },
        status: {
          text: 'vandrel.app.time.shared.filter.status',
          value: statusOf,
          phone: false as const,
        },
      }),
    },
    filters: isBrief
      ? {}
      : { unit: loadedOptionsFilter(async () => unitsOf(all)), status: employmentFilter },
    select: 'many',
  });
}

const unitsOf = (people: readonly ManyPerson[]) =>
  uniq(people.flatMap(({ HomeOrgDisplayName: name }) => name ?? []))
    .sort()
    .map((name) => ({ id: name, name }));
