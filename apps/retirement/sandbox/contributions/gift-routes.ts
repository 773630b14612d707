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
import { money } from '../accounts/cents';
import { pdfAnswer } from '../accounts/papers';
import { type AskedHere, answer, changing, looking, opening, refuseWith, seeingPay } from '../asked';
import { accessOf, addressOf, link } from '../plans';
import { bookOf, type KeptAllocation } from './book';
import type { Gift } from './gifts';
import { allocationOf, faultsOf, type Shared } from './shares';
import { allocationSheet } from './sheets';
import { type Period, periodFrom } from './year';

export const mayOpen = ({ user }: AskedHere) => ['open', 'change'].includes(`${accessOf(user)}`);

/** Sharing out takes so long. */
const timeToShare = 3000;

const allocationAddress = ({ employer }: AskedHere, id: string) => `${addressOf(employer.companyId)}/allocations/${id}`;
export function keptAs(asked: AskedHere, id: string, shared: Shared, more: Partial<KeptAllocation> = {}): KeptAllocation {
  const kept = { id, shared, readyAt: 0, ...more };
  bookOf(asked).allocations.set(id, kept);
  return kept;
}
export function recordOf(asked: AskedHere, { id, shared, readyAt, order, gift }: KeptAllocation): Allocation {
  const address = allocationAddress(asked, id);
  const self = link(rels.allocation, address);
  if (asked.world.now().getTime() < readyAt) return { isCreated: false, links: [self] };
  const { bankAccount } = bookOf(asked);
  const isOpen = order && !gift && mayOpen(asked);
  return {
    ...allocationOf(shared, bankAccount?.maskedBankAccount),
    links: [
      self,
      link(rels.allocationReport, `${address}/report`),
      ...(bankAccount ? [link(rels.bankInfo, `${address}/bank`)] : []),
      ...(isOpen ? [link(rels.updateAllocation, address), link(rels.submitAllocation, `${address}/submission`)] : []),
    ],
  };
}

/** What can be shared out under the plan’s papers. */
function typesFor({ census }: AskedHere): string[] {
  const { isProfitSharingAllowed, isMatchAllowed } = census.accounts.terms.summary.contributionAndVesting ?? {};
  const { profit_share, non_elective, forfeiture, discretionary_year_end_match } = contributionTypes;
  return [
    ...(isProfitSharingAllowed ? [profit_share, non_elective, forfeiture] : []),
    ...(isMatchAllowed ? [discretionary_year_end_match] : []),
  ];
}
function periodIn(asked: AskedHere, order: Partial<AllocationOrder>): Period {
  const faults = faultsOf(order);
  if (faults.length === 0 && !typesFor(asked).includes(order.type!)) faults.push('type.NotAllowed');
  const period = periodFrom(order.inputPeriod, order.allocationFrequency);
  const { first } = bookOf(asked).payrolls;
  if (!period || period[0] > asked.census.today() || period[0] < first) faults.push('inputPeriod.Invalid');
  return faults.length > 0 || !period ? refuseWith(faults) : period;
}

function share(asked: AskedHere, id: string): unknown {
  const order: AllocationOrder = asked.body ?? {};
  const period = periodIn(asked, order);
  const shared = bookOf(asked).gifts.shareOut(order, period);
  return answer<Allocation>(recordOf(asked, keptAs(asked, id, shared, { order, readyAt: asked.world.now().getTime() + timeToShare })));
}

const aboutAllocation = (work: (asked: AskedHere, kept: KeptAllocation) => unknown) =>
  seeingPay((asked) => work(asked, bookOf(asked).allocations.get(asked.parameters['id']!) ?? refuse(404)));
function submit(asked: AskedHere, kept: KeptAllocation): unknown {
  const { gifts, bankAccount } = bookOf(asked);
  if (!kept.order || asked.world.now().getTime() < kept.readyAt) return refuseWith(['allocation.NotReady']);
  if (!bankAccount) return refuseWith(['bankAccount.Missing']);
  if (kept.shared.total === 0) return refuseWith(['allocation.Empty']);
  const { requestId } = asked.body ?? {};
  // The same try once more is the same contribution, where the page has chosen an id for it.
  if (!kept.gift || !requestId || requestId !== kept.requestId) Object.assign(kept, { gift: gifts.send(kept.shared), requestId });
  const { id, achDate } = kept.gift!;
  return answer<SubmittedAllocation>({ confirmationNumber: id, achDate });
}

function giftRecord(asked: AskedHere, gift: Gift): Omit<EmployerContribution, 'contributionId'> {
  const { gifts } = bookOf(asked);
  const { id, shared, achDate, trouble } = gift;
  const address = `${addressOf(asked.employer.companyId)}/contributions/${id}`;
  const mayChange = mayOpen(asked) && gifts.mayChange(gift);
  return {
    type: shared.type,
    frequency: shared.frequency,
    achDate,
    total: money(shared.total),
    beginDate: shared.period[0],
    endDate: shared.period[1],
    status: gifts.statusOf(gift),
    isAchDateUpdateAllowed: mayChange && trouble !== 'negative_allocation',
    isCancelAllowed: mayChange,
    links: [link(rels.contributionAllocation, `${address}/allocation`), ...(mayChange ? [link(rels.changeContribution, address)] : [])],
  };
}
const aboutGift = (work: (asked: AskedHere, gift: Gift) => unknown) =>
  seeingPay((asked) => work(asked, bookOf(asked).gifts.find(asked.parameters['id']) ?? refuse(404)));
function giftDetails(asked: AskedHere, gift: Gift): ContributionDetails {
  const { gifts, bankAccount } = bookOf(asked);
  const { id, shared, allocated } = gift;
  return {
    ...allocationOf(shared, bankAccount?.maskedBankAccount),
    allocationDate: allocated,
    status: gifts.statusOf(gift),
    links: [
      link(rels.allocationReport, `${addressOf(asked.employer.companyId)}/contributions/${id}/report`),
      ...(mayOpen(asked) && gifts.mayChange(gift)
        ? [link(rels.changeContribution, `${addressOf(asked.employer.companyId)}/contributions/${id}`)]
        : []),
    ],
  };
}

const reportOf = ({ language }: AskedHere, id: string, shared: Shared) => pdfAnswer(`allocation-${id}`, allocationSheet(shared, language));

const company = '/retirement-rem/companies/:companyId';
const contributions = `${company}/contributions`;
const allocation = `${company}/allocations/:id`;

export const giftRoutes: Routes = {
  [`GET ${contributions}`]: looking(seeingPay((asked) => answer(bookOf(asked).gifts.all.map((gift) => giftRecord(asked, gift))))),
  [`POST ${contributions}/new`]: opening(seeingPay((asked) => share(asked, `${bookOf(asked).allocations.size + 1}`))),
  [`PATCH ${contributions}/:id`]: changing(
    aboutGift((asked, gift) => {
      const fault = bookOf(asked).gifts.change(gift, asked.body ?? {});
      return fault ? refuseWith([fault]) : answer(giftRecord(asked, gift));
    }),
  ),
  [`GET ${contributions}/:id/allocation`]: looking(aboutGift((asked, gift) => answer<ContributionDetails>(giftDetails(asked, gift)))),
  [`GET ${contributions}/:id/report`]: looking(aboutGift((asked, gift) => reportOf(asked, gift.id, gift.shared))),

  [`GET ${allocation}`]: looking(aboutAllocation((asked, kept) => answer<Allocation>(recordOf(asked, kept)))),
  [`POST ${allocation}`]: opening(aboutAllocation((asked, kept) => share(asked, kept.id))),
  [`GET ${allocation}/bank`]: looking((asked) => {
    const { bankAccount } = bookOf(asked);
    return bankAccount ? answer<BankInfo>(bankAccount) : refuse(404);
  }),
  [`GET ${allocation}/report`]: looking(aboutAllocation((asked, { id, shared }) => reportOf(asked, id, shared))),
  [`POST ${allocation}/submission`]: changing(aboutAllocation(submit)),
};
