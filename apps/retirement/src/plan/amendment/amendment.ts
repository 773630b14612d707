import { EditForm } from '@vandrel/framework/edit-form';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { isEqual, pick } from 'es-toolkit';
import { rels } from '../../shared/codes';
import type { AmendmentApproval, ApprovedAmendment } from '../../shared/plan-records';
import type { PlanCompany, PlanElections } from '../../shared/records';
import { ask, can } from '../../shared/remote';

const termsOf = (elections: PlanElections) =>
  pick(elections, ['createdDate', 'effectiveDate', 'planType', 'planChanges']);

/** An amendment of the plan that has to be approved. */
export class Amendment {
  readonly load = new Load(() => this.loadElections());
  readonly form = new EditForm({
    start: { approverName: '', hasRead: false },
    save: ({ approverName }) => this.approve(approverName),
  });
  /** Set after the approval. */
  approval: ApprovedAmendment | undefined = undefined;

  constructor(private readonly company: PlanCompany) {
    observed(this);
  }

  connect() {
    return this.load.start();
  }

  get planType(): string | undefined {
    return this.load.value?.planType;
  }
  /** Some users can read the draft, but not approve it. */
  get canApprove(): boolean {
    return can(this.load.value, rels.amendmentApproval);
  }

  private async loadElections(): Promise<PlanElections> {
    const elections = await ask.maybe<PlanElections>(this.company, rels.elections);
    return elections ?? {};
  }

  private async approve(approverName: string) {
    const elections = this.load.value!;
    const current = await this.loadElections();
    // A colleague has already approved it.
    if (!current.doesPlanHaveAmendment) {
      void this.load.keepAndLoad();
      throw new UserCancellationError('There is nothing left to approve.');
    }
    // The draft has changed since the user read it, so they have to read it again.
    if (!isEqual(termsOf(current), termsOf(elections))) {
      void this.load.keepAndLoad();
      this.form.change({ hasRead: false });
      throw objection('retirement.amendment.replaced');
    }
    const { retirementPlanId = '' } = elections;
    const body: AmendmentApproval = { retirementPlanId, approverName };
    let approval: ApprovedAmendment = {};
    const sendApproval = async () => {
      const call = { method: 'POST', body } as const;
      approval = await ask.saved<ApprovedAmendment>(elections, rels.amendmentApproval, call);
    };
    const isApproved = async () => {
      const { doesPlanHaveAmendment } = await this.loadElections();
      return !doesPlanHaveAmendment;
    };
    await new IdempotentRequest().send(sendApproval, isApproved);
    this.approval = approval;
  }
}
