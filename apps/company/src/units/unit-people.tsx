import { type PartyItem, UNITS_CHANGED, workerKeyOf } from '@vandrel/company/organizations';
import { useController } from '@vandrel/framework/controller';
import { optionsFilter } from '@vandrel/framework/filters';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { type List, list } from '@vandrel/framework/list';
import { useListTracking } from '../charges/list-use';
import { minRowsForSearch } from '../min-rows-for-search';
import type { Key } from '../texts/en';
import { peopleOf, personName } from './candidates';
import { memberAnalytics, unitAnalytics } from './unit-analytics';

const statuses = {
  ACTIVE: 'company.unit.status.ACTIVE',
  LEAVE: 'company.unit.status.LEAVE',
} as const satisfies Record<string, Key>;

/**
 * The id may be an internal number of the service. In that case, the name tells the status. Some
 * services call people on leave inactive.
 */
function statusOf({ workerInfo }: PartyItem): string | undefined {
  const { id, name = id } = workerInfo.employmentStatusType ?? {};
  const written = name?.toUpperCase().replace(/^INACTIVE$/, 'LEAVE');
  return Object.keys(statuses).find((status) => status === written) ?? name;
}

/** The list of people in a unit. `subject` returns the company and the id of the unit. */
export const unitPeopleList = (
  subject: () => { caid: string; organizationId: string } | undefined,
) =>
  list<PartyItem>()({
    key: (item) => workerKeyOf(item) ?? '',
    subject,
    async load(unit) {
      unitAnalytics.loadPeople();
      const { people } = await peopleOf(unit!, 'CURRENT').finally(unitAnalytics.peopleLoaded);
      return people;
    },
    columns: {
      name: { text: 'qel.core.label.name', value: personName, sort: 'asc', search: true },
      location: {
        text: 'company.unit.place',
        value: ({ workerInfo }) => workerInfo.employmentDetail?.location?.locationName,
        sort: 'asc',
        search: true,
      },
      status: { text: 'company.unit.status', value: statusOf },
    },
    sortedBy: 'name',
    filters: { status: optionsFilter(statuses) },
    size: 10,
    minRowsForSearch,
    follows: UNITS_CHANGED,
  });

/** Shown if a unit has no locations. No one can be assigned to it then. */
export const NoPlaces = () => (
  <QelEmptyStateMessage title="company.unit.noPlaces" description="company.unit.noPlacesText" />
);

/** The list belongs to the drawer, so it keeps its state while the user looks at another view. */
export function UnitPeople({
  people,
  hasPlaces,
}: {
  people: List<PartyItem, any>;
  hasPlaces: boolean;
}) {
  const shown = useController(() => people);
  useListTracking(shown, memberAnalytics);
  return (
    <QelList
      list={shown}
      label="company.unit.people"
      empty={
        hasPlaces ? (
          <QelEmptyStateMessage title="company.unit.nobody" description="company.unit.nobodyText" />
        ) : (
          <NoPlaces />
        )
      }
    />
  );
}
