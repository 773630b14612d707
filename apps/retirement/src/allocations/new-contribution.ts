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
import { type ContributionPageContext, contributionsOf, existingContributionFor } from './contributions';
import { type EnteredOrder, enteredOrderFrom, isYearEndMatch, type OrderFacts, type OrderPageContext, orderOf, withPeriod } from './order';
import { type Period, periodsOf } from './periods';
import { ContributionSubmissions } from './submissions';

async function mayMatch(company: PlanCompany): Promise<boolean> {
  if (!can(company, rels.planSummary)) return false;
  const summary = await ask.maybe<PlanSummary>(company, rels.planSummary).catch(logAndSwallow('Only a profit can be shared.'));
  return summary?.contributionAndVesting?.isMatchAllowed === true;
}
export async function readOrderFacts(company: PlanCompany): Promise<OrderFacts> {
  const [existingContributions, isMatchAllowed] = await Promise.all([contributionsOf(company), mayMatch(company)]);
  return { today: today(), existingContributions, isMatchAllowed };
}

/** A contribution that the user enters, checks and sends. */
export class NewContribution {
  private readonly submissions = inject(ContributionSubmissions);
  readonly edit: EditForm<EnteredOrder, void>;
  private workedOut: Allocation | undefined;
  private readonly leaving = new AbortController();

  constructor(
    private readonly company: PlanCompany,
    context: OrderPageContext,
    readonly known: OrderFacts,
  ) {
    // The user may have left the page while the contribution was being sent. It is shown again when they come back.
    const last = this.submissions.phaseOf(company) && this.submissions.lastSubmissionOf(company);
    this.workedOut = last?.allocation;
    this.edit = new EditForm({
      start: last?.typed ?? enteredOrderFrom(context, known),
      // If the user switches between percent and dollars, the amount is cleared. 5 percent isn't 5 dollars.
      perChoice: () => ({ inputType: { inputAmount: '' } }),
      save: () =>
        this.workOut(this.order).catch((error) => {
          throw this.leaving.signal.aborted ? new UserCancellationError('Nobody waits for it any more.') : error;
        }),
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
  /** Undefined if the form has changed since the calculation. Otherwise, the user could send amounts that don't match the form. */
  get allocation(): Allocation | undefined {
    return this.edit.isDirty() ? undefined : this.workedOut;
  }
  get phase() {
    return this.submissions.phaseOf(this.company);
  }
  get submitted() {
    return this.submissions.lastSubmissionOf(this.company)?.submitted;
  }

  async send(): Promise<void> {
    const { company, allocation, order: typed } = this;
    if (!allocation) return;
    await this.mustBeFirst(typed);
    await this.submissions.send({ company, allocation, typed });
  }
  findOut(): Promise<void> {
    return this.submissions.findOut(this.company);
  }
  /** Called after the user has read the result. */
  forget(): void {
    this.submissions.forget(this.company);
  }

  private async workOut(typed: EnteredOrder): Promise<void> {
    await this.mustBeFirst(typed);
    const former = this.workedOut;
    const call = { method: 'POST', body: orderOf(typed) } as const;
    const started = await (former && can(former, rels.updateAllocation)
      ? // It may only say that it is at work on the same one.
        ask.maybe<Allocation>(former, rels.updateAllocation, call).then((one) => one ?? { ...former, isCreated: false })
      : ask.record<Allocation>(this.company, rels.makeContribution, call));
    const shared = await awaitAllocation(started, this.leaving.signal);
    this.forget();
    // The response may lack the type and period. They are needed to find the contribution after it was sent.
    this.workedOut = { type: typed.type, ...this.periodOf(typed), ...shared };
  }
  private periodOf({ allocationFrequency, inputPeriod }: EnteredOrder): Period {
    const { beginDate, endDate } = periodsOf(allocationFrequency, this.known.today).find(({ code }) => code === inputPeriod)!;
    return { beginDate, endDate };
  }

  /**
   * Stops if there is already a contribution for this period. A colleague may have sent one, and some services don't refuse a second one.
   */
  private async mustBeFirst(typed: EnteredOrder): Promise<void> {
    const { type, allocationFrequency: frequency } = typed;
    const period = this.periodOf(typed);
    const all = await contributionsOf(this.company).catch(logAndSwallow('It is sent all the same.'));
    const given = all && existingContributionFor(all, { type, ...period });
    if (!given) return;
    const isWanted = await offerExistingContribution({ type: isYearEndMatch({ type }) ? 'ye' : 'profit_share', frequency });
    if (isWanted) {
      // Prevents the question about unsaved changes. This form can't be sent anyway.
      inject(FormManager).setPristine(this.edit.formId);
      const { contributionId } = given;
      openApp(retirementApps.contribution, { contributionId, type, ...period } satisfies ContributionPageContext);
    }
    throw new UserCancellationError('There is such a contribution already.');
  }
}
