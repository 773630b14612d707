import { type Routes, refuse } from '@vandrel/sandbox/area';
import { rels } from '../../src/shared/codes';
import {
  type Allocation,
  type AllocationOrder,
  type BankInfo,
  type ContributionDetails,
  contributionTypes,
  type EmployerContribution,
  type SubmittedAllocation,
} from '../../src/shared/contribution-records';
import { dollarsOf } from '../accounts/cents';
import { pdfAnswer } from '../accounts/papers';
import {
  type AreaRequest,
  answer,
  forEditors,
  forPayViewers,
  forStaffAndEditors,
  forViewers,
  refuseWith,
} from '../asked';
import { accessOf, companyPathOf, link } from '../plans';
import { bookOf, type KeptAllocation } from './book';
import type { KeptContribution } from './employer-contributions';
import { allocationOf, faultsOf, type SharedAmount } from './shares';
import { allocationSheet } from './sheets';
import { type Period, periodFrom } from './year';

export const mayOpen = ({ user }: AreaRequest) => ['open', 'change'].includes(`${accessOf(user)}`);

/** How long the allocation takes, in milliseconds. */
const timeToShare = 3000;

const allocationAddress = ({ employer }: AreaRequest, id: string) =>
  `${companyPathOf(employer.companyId)}/allocations/${id}`;
export function keepAllocation(
  asked: AreaRequest,
  id: string,
  shared: SharedAmount,
  more: Partial<KeptAllocation> = {},
): KeptAllocation {
  const kept = { id, shared, readyAt: 0, ...more };
  bookOf(asked).allocations.set(id, kept);
  return kept;
}
export function recordOf(
  asked: AreaRequest,
  { id, shared, readyAt, order, employerContribution }: KeptAllocation,
): Allocation {
  const address = allocationAddress(asked, id);
  const self = link(rels.allocation, address);
  if (asked.world.now().getTime() < readyAt) return { isCreated: false, links: [self] };
  const { bankAccount } = bookOf(asked);
  const isOpen = order && !employerContribution && mayOpen(asked);
  return {
    ...allocationOf(shared, bankAccount?.maskedBankAccount),
    links: [
      self,
      link(rels.allocationReport, `${address}/report`),
      ...(bankAccount ? [link(rels.bankInfo, `${address}/bank`)] : []),
      ...(isOpen
        ? [
            link(rels.updateAllocation, address),
            link(rels.submitAllocation, `${address}/submission`),
          ]
        : []),
    ],
  };
}

/** Returns the types of contribution that the plan allows. */
function typesFor({ census }: AreaRequest): string[] {
  const { isProfitSharingAllowed, isMatchAllowed } =
    census.accounts.terms.summary.contributionAndVesting ?? {};
  const { profit_share, non_elective, forfeiture, discretionary_year_end_match } =
    contributionTypes;
  return [
    ...(isProfitSharingAllowed ? [profit_share, non_elective, forfeiture] : []),
    ...(isMatchAllowed ? [discretionary_year_end_match] : []),
  ];
}
function periodIn(asked: AreaRequest, order: Partial<AllocationOrder>): Period {
  const faults = faultsOf(order);
  if (faults.length === 0 && !typesFor(asked).includes(order.type!)) faults.push('type.NotAllowed');
  const period = periodFrom(order.inputPeriod, order.allocationFrequency);
  const { firstDay } = bookOf(asked).payrolls;
  if (!period || period[0] > asked.census.today() || period[0] < firstDay)
    faults.push('inputPeriod.Invalid');
  return faults.length > 0 || !period ? refuseWith(faults) : period;
}

function share(asked: AreaRequest, id: string): unknown {
  const order: AllocationOrder = asked.body ?? {};
  const period = periodIn(asked, order);
  const shared = bookOf(asked).employerContributions.shareOut(order, period);
  return answer<Allocation>(
    recordOf(
      asked,
      keepAllocation(asked, id, shared, {
        order,
        readyAt: asked.world.now().getTime() + timeToShare,
      }),
    ),
  );
}

const aboutAllocation = (work: (asked: AreaRequest, kept: KeptAllocation) => unknown) =>
  forPayViewers((asked) =>
    work(asked, bookOf(asked).allocations.get(asked.parameters['id']!) ?? refuse(404)),
  );
function submit(asked: AreaRequest, kept: KeptAllocation): unknown {
  const { employerContributions, bankAccount } = bookOf(asked);
  if (!kept.order || asked.world.now().getTime() < kept.readyAt)
    return refuseWith(['allocation.NotReady']);
  if (!bankAccount) return refuseWith(['bankAccount.Missing']);
  if (kept.shared.total === 0) return refuseWith(['allocation.Empty']);
  const { requestId } = asked.body ?? {};
  // A retry has the same `requestId`, so it must not create a second contribution.
  if (!kept.employerContribution || !requestId || requestId !== kept.requestId)
    Object.assign(kept, {
      employerContribution: employerContributions.send(kept.shared),
      requestId,
    });
  const { id, achDate } = kept.employerContribution!;
  return answer<SubmittedAllocation>({ confirmationNumber: id, achDate });
}

function contributionRecord(
  asked: AreaRequest,
  contribution: KeptContribution,
): Omit<EmployerContribution, 'contributionId'> {
  const { employerContributions } = bookOf(asked);
  const { id, shared, achDate, problemStatus } = contribution;
  const address = `${companyPathOf(asked.employer.companyId)}/contributions/${id}`;
  const mayChange = mayOpen(asked) && employerContributions.mayChange(contribution);
  return {
    type: shared.type,
    frequency: shared.frequency,
    achDate,
    total: dollarsOf(shared.total),
    beginDate: shared.period[0],
    endDate: shared.period[1],
    status: employerContributions.statusOf(contribution),
    isAchDateUpdateAllowed: mayChange && problemStatus !== 'negative_allocation',
    isCancelAllowed: mayChange,
    links: [
      link(rels.contributionAllocation, `${address}/allocation`),
      ...(mayChange ? [link(rels.changeContribution, address)] : []),
    ],
  };
}
const aboutContribution = (work: (asked: AreaRequest, contribution: KeptContribution) => unknown) =>
  forPayViewers((asked) =>
    work(asked, bookOf(asked).employerContributions.find(asked.parameters['id']) ?? refuse(404)),
  );
function contributionDetails(
  asked: AreaRequest,
  contribution: KeptContribution,
): ContributionDetails {
  const { employerContributions, bankAccount } = bookOf(asked);
  const { id, shared, allocated } = contribution;
  return {
    ...allocationOf(shared, bankAccount?.maskedBankAccount),
    allocationDate: allocated,
    status: employerContributions.statusOf(contribution),
    links: [
      link(
        rels.allocationReport,
        `${companyPathOf(asked.employer.companyId)}/contributions/${id}/report`,
      ),
      ...(mayOpen(asked) && employerContributions.mayChange(contribution)
        ? [
            link(
              rels.changeContribution,
              `${companyPathOf(asked.employer.companyId)}/contributions/${id}`,
            ),
          ]
        : []),
    ],
  };
}

const reportOf = ({ language }: AreaRequest, id: string, shared: SharedAmount) =>
  pdfAnswer(`allocation-${id}`, allocationSheet(shared, language));

const company = '/retirement-rem/companies/:companyId';
const contributions = `${company}/contributions`;
const allocation = `${company}/allocations/:id`;

export const employerContributionRoutes: Routes = {
  [`GET ${contributions}`]: forViewers(
    forPayViewers((asked) =>
      answer(
        bookOf(asked).employerContributions.allContributions.map((contribution) =>
          contributionRecord(asked, contribution),
        ),
      ),
    ),
  ),
  [`POST ${contributions}/new`]: forStaffAndEditors(
    forPayViewers((asked) => share(asked, `${bookOf(asked).allocations.size + 1}`)),
  ),
  [`PATCH ${contributions}/:id`]: forEditors(
    aboutContribution((asked, contribution) => {
      const fault = bookOf(asked).employerContributions.change(contribution, asked.body ?? {});
      return fault ? refuseWith([fault]) : answer(contributionRecord(asked, contribution));
    }),
  ),
  [`GET ${contributions}/:id/allocation`]: forViewers(
    aboutContribution((asked, contribution) =>
      answer<ContributionDetails>(contributionDetails(asked, contribution)),
    ),
  ),
  [`GET ${contributions}/:id/report`]: forViewers(
    aboutContribution((asked, contribution) =>
      reportOf(asked, contribution.id, contribution.shared),
    ),
  ),

  [`GET ${allocation}`]: forViewers(
    aboutAllocation((asked, kept) => answer<Allocation>(recordOf(asked, kept))),
  ),
  [`POST ${allocation}`]: forStaffAndEditors(
    aboutAllocation((asked, kept) => share(asked, kept.id)),
  ),
  [`GET ${allocation}/bank`]: forViewers((asked) => {
    const { bankAccount } = bookOf(asked);
    return bankAccount ? answer<BankInfo>(bankAccount) : refuse(404);
  }),
  [`GET ${allocation}/report`]: forViewers(
    aboutAllocation((asked, { id, shared }) => reportOf(asked, id, shared)),
  ),
  [`POST ${allocation}/submission`]: forEditors(aboutAllocation(submit)),
};
