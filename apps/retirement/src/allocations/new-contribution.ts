import { today } from '@vandrel/core/day';
import { EditForm } from '@vandrel/framework/edit-form';
import { logAndSwallow, UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { rels, retirementApps } from '../shared/codes';
import type { Allocation } from '../shared/contribution-records';
import type { PlanSummary } from '../shared/plan-records';
import type { PlanCompany } from '../shared/records';
import { ask, can } from '../shared/remote';
import { offerExistingContribution } from './already-funded';
import { awaitAllocation } from './await-allocation';
import {
  type ContributionPageContext,
  existingContributionFor,
  loadContributions,
} from './contributions';
import {
  allocationOrderOf,
  type EnteredOrder,
  enteredOrderFrom,
  isYearEndMatch,
  type OrderFacts,
  type OrderPageContext,
  withPeriod,
} from './order';
import { type Period, periodsOf } from './periods';
import { ContributionSubmissions } from './submissions';

async function mayMatch(company: PlanCompany): Promise<boolean> {
  if (!can(company, rels.planSummary)) return false;
  const summary = await ask
    .maybe<PlanSummary>(company, rels.planSummary)
    .catch(logAndSwallow('Only a profit can be shared.'));
  return summary?.contributionAndVesting?.isMatchAllowed === true;
}
export async function readOrderFacts(company: PlanCompany): Promise<OrderFacts> {
  const [existingContributions, isMatchAllowed] = await Promise.all([
    loadContributions(company),
    mayMatch(company),
  ]);
  return { today: today(), existingContributions, isMatchAllowed };
}

/** A contribution that the user enters, checks and sends. */
export class NewContribution {
  private readonly submissions = inject(ContributionSubmissions);
  readonly edit: EditForm<EnteredOrder, void>;
  private calculated: Allocation | undefined;
  private readonly leaving = new AbortController();

  constructor(
    private readonly company: PlanCompany,
    context: OrderPageContext,
    readonly known: OrderFacts,
  ) {
    // The user may have left the page while the contribution was being sent. It is shown again when
    // they come back.
    const isSent = this.submissions.phaseOf(company) !== undefined;
    const sent = isSent ? this.submissions.lastSubmissionOf(company) : undefined;
    this.calculated = sent?.allocation;
    this.edit = new EditForm({
      start: sent?.order ?? enteredOrderFrom(context, known),
      // If the user switches between percent and dollars, the amount is cleared. 5 percent isn't 5
      // dollars.
      perChoice: () => ({ inputType: { inputAmount: '' } }),
      save: async () => {
        try {
          await this.calculate(this.order);
        } catch (error) {
          if (this.leaving.signal.aborted)
            throw new UserCancellationError('Nobody waits for it any more.');
          throw error;
        }
      },
      about: 'retirement.page.profitSharing',
    });
    observed(this);
  }
  connect() {
    return () => this.leaving.abort();
  }

  get order(): EnteredOrder {
    return withPeriod(this.edit.value, this.known);
  }
  /**
   * Undefined if the form has changed since the calculation. Otherwise, the user could send amounts
   * that don't match the form.
   */
  get allocation(): Allocation | undefined {
    return this.edit.isDirty() ? undefined : this.calculated;
  }
  get phase() {
    return this.submissions.phaseOf(this.company);
  }
  get submitted() {
    return this.submissions.lastSubmissionOf(this.company)?.submitted;
  }

  async send(): Promise<void> {
    const { company, allocation, order } = this;
    if (!allocation) return;
    await this.mustBeFirst(order);
    await this.submissions.send({ company, allocation, order });
  }
  findOut(): Promise<void> {
    return this.submissions.findOut(this.company);
  }
  /** Called after the user has read the result. */
  forget(): void {
    this.submissions.forget(this.company);
  }

  private async calculate(order: EnteredOrder): Promise<void> {
    await this.mustBeFirst(order);
    const started = await this.startCalculation(order);
    const allocation = await awaitAllocation(started, this.leaving.signal);
    this.forget();
    // The response may lack the type and period. They are needed to find the contribution after it
    // was sent.
    this.calculated = { type: order.type, ...this.periodOf(order), ...allocation };
  }
  /**
   * Asks the service to calculate a new allocation, or to update the former one if that is
   * possible.
   */
  private async startCalculation(order: EnteredOrder): Promise<Allocation> {
    const former = this.calculated;
    const call = { method: 'POST', body: allocationOrderOf(order) } as const;
    if (!former || !can(former, rels.updateAllocation))
      return ask.record<Allocation>(this.company, rels.makeContribution, call);
    const updated = await ask.maybe<Allocation>(former, rels.updateAllocation, call);
    // Without a response, the service is still calculating the same allocation.
    return updated ?? { ...former, isCreated: false };
  }
  private periodOf({ allocationFrequency, inputPeriod }: EnteredOrder): Period {
    const { beginDate, endDate } = periodsOf(allocationFrequency, this.known.today).find(
      ({ code }) => code === inputPeriod,
    )!;
    return { beginDate, endDate };
  }

  /**
   * Stops if there is already a contribution for this period. A colleague may have sent one, and
   * some services don't refuse a second one.
   */
  private async mustBeFirst(order: EnteredOrder): Promise<void> {
    const { type, allocationFrequency: frequency } = order;
    const period = this.periodOf(order);
    const contributions = await loadContributions(this.company);
    const existing = existingContributionFor(contributions, { type, ...period });
    if (!existing) return;
    const isWanted = await offerExistingContribution({
      type: isYearEndMatch({ type }) ? 'ye' : 'profit_share',
      frequency,
    });
    if (isWanted) {
      // Prevents the question about unsaved changes. This form can't be sent anyway.
      inject(FormManager).setPristine(this.edit.formId);
      const { contributionId } = existing;
      openApp(retirementApps.contribution, {
        contributionId,
        type,
        ...period,
      } satisfies ContributionPageContext);
    }
    throw new UserCancellationError('There is such a contribution already.');
  }
}
