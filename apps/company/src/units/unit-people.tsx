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

const statuses = { ACTIVE: 'company.unit.status.ACTIVE', LEAVE: 'company.unit.status.LEAVE' } as const satisfies Record<string, Key>;

/** The id may be a number of the service’s own: then the name beside it tells. Some call who is on leave inactive. */
function statusOf({ workerInfo }: PartyItem): string | undefined {
  const { id, name = id } = workerInfo.employmentStatusType ?? {};
  const written = name?.toUpperCase().replace(/^INACTIVE$/, 'LEAVE');
  return Object.keys(statuses).find((status) => status === written) ?? name;
}

/** Who is in a unit: its company and its id. */
export const unitPeopleList = (subject: () => { caid: string; organizationId: string } | undefined) =>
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

/** Until a unit has one, nobody can be assigned to it. */
export const NoPlaces = () => <QelEmptyStateMessage title="company.unit.noPlaces" description="company.unit.noPlacesText" />;

/** The list belongs to the drawer: whoever has seen another view finds it as they left it. */
export function UnitPeople({ people, hasPlaces }: { people: List<PartyItem, any>; hasPlaces: boolean }) {
  const shown = useController(() => people);
  useListTracking(shown, memberAnalytics);
  return (
    <QelList
      list={shown}
      label="company.unit.people"
      empty={hasPlaces ? <QelEmptyStateMessage title="company.unit.nobody" description="company.unit.nobodyText" /> : <NoPlaces />}
    />
  );
}
