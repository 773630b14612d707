import { peopleAdministrationRight } from '@vandrel/people/codes';
import type { Routes } from '@vandrel/sandbox/area';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import { type Company, worksFor } from '@vandrel/sandbox/world';
import { partition } from 'es-toolkit';
import { hireActions, hireTypes, offerStates } from '../src/candidates/codes';
import type { HireOptions, HireRequest } from '../src/candidates/records';
import { jobStates } from '../src/codes';
import { refuseWith } from './candidate-messages';
import { withdrawOffersIfRejected } from './candidate-offers';
import { type AreaRequest, aboutApplication, requestingIndividual } from './candidate-rights';
import { applicationRecordFactory } from './postings';
import type { KeptApplication } from './postings-book';
import { hasMessageAction, lastStagesOf, moveTo } from './preferences-actions';

/**
 * The companies to which the user may add employees. For the firm's staff, it is only the current
 * one.
 */
function companiesFor({ world, user, company }: AreaRequest): Company[] {
  const ownCompanies =
    user.kind === 'staff' ? [company] : world.companies.filter(({ caid }) => worksFor(user, caid));
  const entitlements = entitlementsByCompany(world, user);
  const allowed = ownCompanies.filter(
    ({ caid }) => entitlements[caid]?.components?.[peopleAdministrationRight]?.enableFull,
  );
  // The current company comes first.
  const [current, others] = partition(allowed, (one) => one === company);
  return [...current, ...others];
}

const options = (asked: AreaRequest): HireOptions => ({
  companies: companiesFor(asked).map(({ caid, displayId, name, products }) => ({
    caid,
    clientId: displayId,
    name,
    ...(products.includes('HR') && { clientType: products.includes('PEO') ? 'PEO' : 'HR' }),
  })),
  hireTypes: Object.values(hireTypes),
  actions: Object.values(hireActions),
});

function runHireActions(
  asked: AreaRequest,
  application: KeptApplication,
  actions: readonly string[],
): void {
  const { book, world, company } = asked;
  const { posting } = application;
  if (actions.includes(hireActions.closeJob) && posting.state !== jobStates.closed)
    book.postings.change(posting, { state: jobStates.closed });
  const { others: rejectionStage } = lastStagesOf(posting.stages);
  if (!actions.includes(hireActions.tellOthers) || !rejectionStage) return;
  // Applicants who have accepted an offer are hired as well, so they get no rejection.
  const acceptedOffers = book.offers.filter(({ state }) => state === offerStates.accepted);
  const acceptedApplications = acceptedOffers.map((offer) => offer.application);
  for (const other of book.postings.applicationsOf(posting)) {
    const isHired = other === application || acceptedApplications.includes(other);
    const isDecided = other.stage.isFinal && other.stage !== rejectionStage;
    if (isHired || isDecided) continue;
    moveTo(book.postings, other, rejectionStage, requestingIndividual(asked));
    withdrawOffersIfRejected(book, other);
    // The stage may already send a message, and one is enough.
    if (hasMessageAction(rejectionStage)) continue;
    world.send({
      to: other.applicant.email,
      subject: `${posting.details.title} at ${company.name}`,
      text: `Hello ${other.applicant.firstName}, thank you for applying. We have filled this job with someone else, and wish you all the best.`,
    });
  }
}

function hire(asked: AreaRequest, application: KeptApplication) {
  const { caid, hireType }: Partial<HireRequest> = asked.body?.worker ?? {};
  if (!caid || !companiesFor(asked).some((one) => one.caid === caid))
    return refuseWith({ id: 'HIRE411', field: 'caid' }, asked);
  if (!Object.values<unknown>(hireTypes).includes(hireType))
    return refuseWith({ id: 'HIRE412', field: 'hireType' }, asked);
  Object.assign(application, { hired: { caid, hireType }, isViewed: true });
  const { hired } = lastStagesOf(application.posting.stages);
  if (hired) moveTo(asked.book.postings, application, hired, requestingIndividual(asked));
  return applicationRecordFactory(asked.book.postings, asked.user)(application);
}

const application = '/canman-rem/account/:caid/application/:applicationId';
export const candidateHireRoutes: Routes<'candidates'> = {
  [`GET ${application}/hireOptions`]: aboutApplication(options, 'hire'),
  [`POST ${application}/hire`]: aboutApplication(hire, 'hire'),
  [`POST ${application}/hireActions`]: aboutApplication(
    (asked, hired) => runHireActions(asked, hired, asked.body?.actions ?? []),
    'hire',
  ),
};
