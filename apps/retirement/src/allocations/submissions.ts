import { onChanges, tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequests, type RequestPhase } from '@vandrel/framework/idempotent-requests';
import { Tracker } from '@vandrel/framework/tracking';
import { observable } from 'mobx';
import { rels } from '../shared/codes';
import type { Allocation, SubmittedAllocation } from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import { ask } from '../shared/remote';
import {
  CONTRIBUTIONS_CHANGED,
  existingContributionFor,
  loadContributions,
  SENT_CONTRIBUTION_CHANGED,
} from './contributions';
import type { EnteredOrder } from './order';
import { allocationTotals } from './rows';

interface Sending {
  company: PlanCompany;
  allocation: Allocation;
  /** The form that the allocation was calculated from. */
  order: EnteredOrder;
}

/**
 * Looks for the sent contribution in the list. Only the response to the first request has the
 * confirmation number.
 */
async function findSent({
  company,
  allocation,
}: Sending): Promise<SubmittedAllocation | undefined> {
  const found = existingContributionFor(await loadContributions(company), allocation);
  if (!found) return undefined;
  const { total, funded } = allocationTotals(allocation);
  // A colleague may have sent another amount for the same period. The service's total may or may
  // not include forfeitures.
  const foundTotal = found.total ?? total;
  const isSameAmount = foundTotal === total || foundTotal === funded;
  return isSameAmount ? { achDate: found.achDate } : undefined;
}

/**
 * Sends contributions, each only once. It exists until the portal is closed, so users who come back
 * to the page see the current status.
 */
export class ContributionSubmissions {
  static readonly registeredName = 'ContributionSubmissions';
  /** The latest contribution of each company. It is removed after the user has read the result. */
  private readonly latestContributions = observable.map<
    number,
    Sending & { submitted?: SubmittedAllocation }
  >([], { deep: false });
  private readonly requests = new IdempotentRequests<
    Sending,
    null,
    SubmittedAllocation | undefined
  >({
    nameOf({ company, allocation }) {
      const { type, beginDate, endDate, links = [] } = allocation;
      const submitLink = links.find(({ rel }) => rel === rels.submitAllocation);
      return [company.companyId, type, beginDate, endDate, submitLink?.href].join(' ');
    },
    async send(sending, _order, requestId) {
      const call = { method: 'POST', body: { requestId } } as const;
      const submitted = await ask.saved<SubmittedAllocation>(
        sending.allocation,
        rels.submitAllocation,
        call,
      );
      return submitted.confirmationNumber ? submitted : findSent(sending);
    },
    find: findSent,
    hasArrived: (submitted) => submitted !== undefined,
    onStanding: (sending, submitted) => {
      if (!submitted) return;
      this.latestContributions.set(sending.company.companyId, { ...sending, submitted });
      tellChange(CONTRIBUTIONS_CHANGED);
    },
  });

  constructor() {
    onChanges(SENT_CONTRIBUTION_CHANGED, () => {
      for (const { company, submitted } of this.latestContributions.values())
        if (submitted) this.forget(company);
    });
  }

  lastSubmissionOf({ companyId }: PlanCompany) {
    return this.latestContributions.get(companyId);
  }
  phaseOf(company: PlanCompany): RequestPhase | undefined {
    const sending = this.lastSubmissionOf(company);
    return sending && this.requests.phaseOf(sending);
  }

  /** Rejects if the service refuses the contribution. In that case, nothing was sent. */
  async send(sending: Sending): Promise<void> {
    this.latestContributions.set(sending.company.companyId, sending);
    await this.requests.send(sending, null);
  }
  findOut(company: PlanCompany): Promise<void> {
    return this.requests.findOut(this.lastSubmissionOf(company)!).catch(Tracker.errors.log);
  }
  forget({ companyId }: PlanCompany): void {
    this.latestContributions.delete(companyId);
  }
}
