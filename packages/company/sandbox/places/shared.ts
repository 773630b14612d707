import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import { markSandboxOnly, type Routes, refuse } from '@vandrel/sandbox/area';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import type { Person } from '@vandrel/sandbox/world';
import { noWorkersFoundId } from '../../src/codes/codes';
import type { AddressSearch, PositionWorker } from '../../src/records/records';
import { summaryFor } from '../organizations/pay-rates';
import { checkMembers } from '../requests';

const workerOf = ({
  weid,
  pay,
  employeeNumber,
  companyName,
  firstName,
  lastName,
}: Person): PositionWorker => ({
  partyID: weid,
  workerInfo: {
    demographics: {
      ...(companyName ? { companyName } : { partyName: { firstName, lastName } }),
      ...(pay.type === 'contractor'
        ? { contractorId: employeeNumber }
        : { employeeId: employeeNumber }),
    },
  },
});

/** The requests for places, units and positions that several applications send. */
export const sharedPlaceRoutes: Routes<'company'> = {
  'POST /company-rem/do/json/companyOrganizationRemote/getOrganizationSummary': (asked) => {
    const { caid: _caid, companyDateFilter, includeWorkerCount, ...others } = asked.body;
    // The format of this filter isn't known yet.
    if (companyDateFilter) return refuse(400, { reason: 'Leave “companyDateFilter” out.' });
    checkMembers(others, []);
    // Units that have ended are left out, because nobody can choose them.
    return summaryFor(asked, { withCounts: includeWorkerCount === true, withEnded: false });
  },
  'GET /company-rem/:caid/positions/:clientPositionId/employees': ({
    company,
    user,
    book: { places },
    parameters,
  }) => {
    const hasPosition = (person: Person) =>
      places.positionOf(person).primaryId.entityKey === parameters['clientPositionId'];
    const found = peopleAndStartersOf(company).filter(
      (person) => hasPosition(person) && isInAccessGroup(user, company, person),
    );
    return found.length > 0
      ? { content: found.map(workerOf) }
      : Response.json({ errors: [{ code: noWorkersFoundId }] }, { status: 404 });
  },
  'POST /company-rem/:caid/clientaccountaddresses/search': (asked) => {
    const { company, book } = asked;
    const { caids, searchPhrase } = asked.body as AddressSearch;
    checkMembers(asked.body, ['caids', 'searchPhrase', 'projections', 'clientAccountStatuses']);
    if (`${caids}` !== company.caid)
      return refuse(400, { reason: `“caids” is a list with ${company.caid} here.` });
    const found = book.addresses.search(searchPhrase);
    return {
      content: found.map((address) => markSandboxOnly(address, 'name', 'organizationRoleType')),
    };
  },
};
