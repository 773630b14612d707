import { lastNameFirst } from '@vandrel/core/person-name';
import { loadedOptionsFilter } from '@vandrel/framework/filters';
import { type List, list } from '@vandrel/framework/list';
import { uniq } from 'es-toolkit';
import { employmentFilter, employmentStatusesByChoice } from '../filters/filters';
import type { ManyPerson } from './action';

export const nameOf = ({ LastName, FirstName }: ManyPerson): string =>
  lastNameFirst(LastName, FirstName);

const textPrefix = 'vandrel.app.time.many.people';
const statuses = Object.keys(
  employmentStatusesByChoice,
) as (keyof typeof employmentStatusesByChoice)[];
function statusOf({ Status }: ManyPerson): (typeof statuses)[number] {
  const codesOf = (status: (typeof statuses)[number]): readonly unknown[] =>
    employmentStatusesByChoice[status];
  return statuses.find((status) => codesOf(status).includes(Status)) ?? 'active';
}

export type PeopleListController = List<ManyPerson, any>;

/**
 * The people who can be selected. All are loaded at once, so that "select all" selects every match.
 * The selection stays when the user returns to this step.
 */
export function peopleList(
  load: () => PromiseLike<readonly ManyPerson[]>,
  { hasOnlyNames = false }: { hasOnlyNames?: boolean } = {},
): PeopleListController {
  let loadedPeople: readonly ManyPerson[] = [];
  return list<ManyPerson>()({
    key: ({ UserID }) => `${UserID}`,
    load: async () => {
      loadedPeople = await load();
      return loadedPeople;
    },
    columns: {
      name: { text: `${textPrefix}.name`, value: nameOf, sort: 'asc', search: true },
      number: {
        text: `${textPrefix}.number`,
        value: ({ EmpIdentifier }) => EmpIdentifier,
        search: true,
        sort: 'asc',
      },
      ...(!hasOnlyNames && {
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
    filters: hasOnlyNames
      ? {}
      : { unit: loadedOptionsFilter(async () => unitsOf(loadedPeople)), status: employmentFilter },
    select: 'many',
  });
}

function unitsOf(people: readonly ManyPerson[]) {
  const names = people.flatMap(({ HomeOrgDisplayName }) => HomeOrgDisplayName ?? []);
  return uniq(names)
    .sort()
    .map((name) => ({ id: name, name }));
}
