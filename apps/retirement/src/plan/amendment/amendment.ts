import { contentOf } from '@vandrel/framework/answers';
import { EditForm } from '@vandrel/framework/edit-form';
import { DataError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { isRefusal } from '@vandrel/framework/sent-once';
import { runInAction } from 'mobx';
import { rels } from '../../shared/codes';
import type { AmendmentApproval, ApprovedAmendment } from '../../shared/plan-records';
import type { PlanCompany, PlanElections } from '../../shared/records';
import { ask, can, type PlanAnswer } from '../../shared/remote';

/** A draft that changes the plan, until it is approved. */
export class Amendment {
  readonly load: Load<PlanAnswer<PlanElections>>;
  readonly form = new EditForm({ start: { approverName: '', hasRead: false }, save: ({ approverName }) => this.approve(approverName) });
  /** Once it is approved. */
  confirmationNumber: string | undefined = undefined;

  constructor(company: PlanCompany) {
    this.load = new Load(() => ask<PlanElections>(company, rels.elections));
    observed(this);
  }

  connect() {
    void this.load.run();
    return this.load.end;
  }

  get planType(): string | undefined {
    return this.load.value?.content?.planType;
  }
  /** Not everybody who may read the draft. */
  get canApprove(): boolean {
    return can(this.load.value, rels.amendmentApproval);
  }

  private async approve(approverName: string) {
    const { content, links } = this.load.value!;
    const body: AmendmentApproval = { retirementPlanId: content?.retirementPlanId ?? '', approverName };
    const send = async () => {
      const approved = contentOf(await ask<ApprovedAmendment>({ links }, rels.amendmentApproval, { method: 'POST', body }));
      if (!approved.confirmationNumber) throw new DataError('The service has not confirmed the approval.');
      return approved.confirmationNumber;
    };
    // Where only the answer was lost, the second one says the same.
    const confirmationNumber = await send().catch((error) => {
      if (isRefusal(error)) throw error;
      return send();
    });
    runInAction(() => {
      this.confirmationNumber = confirmationNumber;
    });
  }
}
