import { objection } from '@vandrel/framework/errors';
import { onChanges, tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequests, type RequestPhase } from '@vandrel/framework/idempotent-requests';
import { Tracker } from '@vandrel/framework/tracking';
import { observable } from 'mobx';
import { CONTRIBUTIONS_CHANGED, SENT_CONTRIBUTION_CHANGED } from '../../allocations/contributions';
import {
  type ComplianceParams,
  type CorrectionOrder,
  testStatuses,
} from '../../shared/contribution-records';
import type { PlanCompany } from '../../shared/records';
import { ask } from '../../shared/remote';
import {
  COMPLIANCE_CHANGED,
  type ComplianceTestName,
  complianceTests,
  loadCompliance,
} from '../compliance';

export interface FailedTest {
  company: PlanCompany;
  year: ComplianceParams;
  test: ComplianceTestName;
}
type Order = Omit<CorrectionOrder, 'requestId'>;

const correctedStatuses: readonly (string | undefined)[] = [
  testStatuses.CORRECTION_IN_PROGRESS,
  testStatuses.CORRECTED,
];
const nameOf = ({ company, year, test }: FailedTest) =>
  [company.companyId, year.clientInfo.planYear, test].join(' ');

async function isCorrected({ company, year, test }: FailedTest): Promise<boolean> {
  const { previousYearComplianceParams: currentState } = await loadCompliance(company);
  if (currentState?.clientInfo.planYear !== year.clientInfo.planYear) return false;
  return correctedStatuses.includes(currentState[complianceTests[test].statusName]);
}

/**
 * Sends corrections, each only once. It exists until the portal is closed, so users who come back
 * to the page see the current status.
 */
export class Corrections {
  static readonly registeredName = 'Corrections';
  /** The method of each correction that was sent. */
  private readonly methods = new Map<string, string>();
  /** The methods of successful corrections, until the user has read the confirmation. */
  private readonly confirmedMethods = observable.map<string, string>();
  private readonly requests = new IdempotentRequests<FailedTest, Order, boolean>({
    nameOf,
    async send({ year, test }, order, requestId) {
      const body: CorrectionOrder = { requestId, ...order };
      await ask.done(year, complianceTests[test].correctionRel, { method: 'POST', body });
      return true;
    },
    find: isCorrected,
    hasArrived: (isThere) => isThere,
    onStanding: (failed, _isThere, hasArrived) => {
      if (!hasArrived) return;
      const name = nameOf(failed);
      this.confirmedMethods.set(name, this.methods.get(name)!);
      tellChange(COMPLIANCE_CHANGED);
      tellChange(CONTRIBUTIONS_CHANGED);
    },
  });

  constructor() {
    onChanges(SENT_CONTRIBUTION_CHANGED, () => this.confirmedMethods.clear());
  }

  phaseOf(failed: FailedTest): RequestPhase | undefined {
    return this.requests.phaseOf(failed);
  }
  methodFor(failed: FailedTest): string | undefined {
    return this.confirmedMethods.get(nameOf(failed));
  }

  /**
   * Call this before sending, as some services don't refuse a second correction. Returns true if
   * the user's earlier attempt has arrived late. Rejects if a colleague has corrected the test.
   */
  async hasArrived(failed: FailedTest): Promise<boolean> {
    const isCorrectedNow = await isCorrected(failed);
    if (!isCorrectedNow) return false;
    if (!this.phaseOf(failed)) {
      tellChange(COMPLIANCE_CHANGED);
      throw objection('retirement.correction.overtaken');
    }
    await this.requests.findOut(failed);
    return true;
  }
  /** Rejects if the service refuses the correction. In that case, nothing was sent. */
  async send(failed: FailedTest, order: Order): Promise<void> {
    this.methods.set(nameOf(failed), order.correctionMethod);
    await this.requests.send(failed, order);
  }
  findOut(failed: FailedTest): Promise<void> {
    return this.requests.findOut(failed).catch(Tracker.errors.log);
  }
  forget(failed: FailedTest): void {
    this.confirmedMethods.delete(nameOf(failed));
  }
}
