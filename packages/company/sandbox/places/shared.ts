import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import { markOurs, type Routes, refuse } from '@vandrel/sandbox/area';
import { remoteObject } from '@vandrel/sandbox/remote-object';
import type { Person } from '@vandrel/sandbox/world';
import { noWorkersFound } from '../../src/codes/codes';
import type { AddressSearch, PositionWorker } from '../../src/records/records';
import { type Asked, strangeIn } from '../requests';

/** Nobody has written down yet how the page would narrow these to a day. */
const withoutFilter =
  (answer: (asked: Asked, withCounts: boolean) => unknown) =>
  (asked: Asked): unknown => {
    const { caid: _caid, companyDateFilter, includeWorkerCount, ...others } = asked.body;
    const strange = strangeIn(others, []);
    if (strange) return strange;
    return companyDateFilter ? refuse(400, [], 'Leave “companyDateFilter” out.') : answer(asked, includeWorkerCount === true);
  };
const dto = 'com.vandrel.company';

const workerOf = ({ weid, pay, employeeNumber, companyName, firstName, lastName }: Person): PositionWorker => ({
  partyID: weid,
  workerInfo: {
    demographics: {
      ...(companyName ? { companyName } : { partyName: { firstName, lastName } }),
      ...(pay.type === 'contractor' ? { contractorId: employeeNumber } : { employeeId: employeeNumber }),
    },
  },
});

/** What several applications read: where a company's people work, and as what. */
export const places: Routes<'company'> = {
  'POST /company-rem/do/json/companyLocationRemote/loadLocations': withoutFilter(({ book: { places } }, withCounts) =>
    remoteObject(`${dto}.locations.dto.LocationsResponse`, {
      companyLocations: withCounts ? places.counted(places.locations, places.locationOf) : places.locations,
      usesOrgs: places.organizations.length > 0,
      hasLocations: true,
    }),
  ),
  'POST /company-rem/do/json/companyPositionRemote/loadPositions': withoutFilter(({ book: { places } }, withCounts) =>
    remoteObject(`${dto}.position.dto.PositionsResponse`, {
      companyPositions: withCounts ? places.counted(places.positions, places.positionOf) : places.positions,
      hasPositions: true,
    }),
  ),
  'POST /company-rem/do/json/companyOrganizationRemote/getOrganizationSummary': withoutFilter(
    // Whoever chooses among them needs no others.
    ({ book: { organizations } }, withCounts) => organizations.summary(withCounts, false),
  ),
  'GET /company-rem/:caid/positions/:clientPositionId/employees': ({ company, user, book: { places }, parameters }) => {
    const isMeant = (person: Person) => places.positionOf(person).primaryId.entityKey === parameters['clientPositionId'];
    const found = company.people.filter((person) => isMeant(person) && isInAccessGroup(user, company, person));
    return found.length > 0 ? { content: found.map(workerOf) } : Response.json({ errors: [{ code: noWorkersFound }] }, { status: 404 });
  },
  'POST /company-rem/:caid/clientaccountaddresses/search': (asked) => {
    const { company, book } = asked;
    const { caids, searchPhrase } = asked.body as AddressSearch;
    const strange = strangeIn(asked.body, ['caids', 'searchPhrase', 'projections', 'clientAccountStatuses']);
    if (strange) return strange;
    return `${caids}` === company.caid
      ? { content: book.addresses.search(searchPhrase).map((one) => markOurs(one, 'name', 'organizationRoleType')) }
      : refuse(400, [], `“caids” is a list with ${company.caid} here.`);
  },
};
