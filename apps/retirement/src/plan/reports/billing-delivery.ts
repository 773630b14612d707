import { DrawerBase } from '@vandrel/framework/drawer-base';
import { EditForm } from '@vandrel/framework/edit-form';
import { FormManager } from '@vandrel/framework/forms';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { isStaff } from '@vandrel/framework/runtime-config';
import { rels } from '../../shared/codes';
import type { CompanyDrawerContext } from '../../shared/drawers';
import type { BillingDelivery } from '../../shared/plan-records';
import { ask } from '../../shared/remote';
import type { Key } from '../texts/en';

export const deliveryMethods = {
  MAIL: 'retirement.billingStatementDeliveryReports.MAIL',
  EMAIL: 'retirement.billingStatementDeliveryReports.EMAIL',
  ONLINE: 'retirement.billingStatementDeliveryReports.ONLINE',
} as const satisfies Record<string, Key>;
export type DeliveryMethod = keyof typeof deliveryMethods;

const isMethod = (code: string | undefined): code is DeliveryMethod =>
  code !== undefined && Object.hasOwn(deliveryMethods, code);

type DeliveryForm = { billDelivery: DeliveryMethod | undefined };
const formOf = ({ billDelivery }: BillingDelivery): DeliveryForm => ({
  billDelivery: isMethod(billDelivery) ? billDelivery : undefined,
});

const loadDelivery = ({ company }: CompanyDrawerContext) =>
  ask.record<BillingDelivery>(company, rels.billing);

/** Loads and changes how a plan's billing statements are delivered. */
export class BillingDeliveryEditor {
  readonly load = new Load(loadDelivery);
  edit: EditForm<DeliveryForm> | undefined = undefined;
  private readonly request = new IdempotentRequest();
  private readonly drawer = new DrawerBase<CompanyDrawerContext>({
    askToLeave: () => inject(FormManager).dirtyPrompt(this.edit ? this.edit.formId : []),
  });

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => void this.load.clearAndLoad(this.drawer.context!),
    });
    // Nothing can be changed while an earlier change is being processed.
    const reloadWhileProcessing = () => {
      const isProcessing = this.load.value?.billingStatementDeliveryIsProcessing;
      if (isProcessing && this.load.state !== 'loading') void this.load.reload();
    };
    return [this.load.end, repeatWhileVisible(reloadWhileProcessing, 10_000)];
  }

  /** The firm's staff can see everything, but can't save. */
  get canEdit(): boolean {
    return !this.edit && !isStaff();
  }
  get method(): Key | undefined {
    const { billDelivery } = this.load.value ?? {};
    return isMethod(billDelivery) ? deliveryMethods[billDelivery] : undefined;
  }

  setEditMode(isOn: boolean): void {
    if (!isOn) {
      this.edit = undefined;
      return;
    }
    this.edit = new EditForm<DeliveryForm>({
      start: formOf(this.load.value!),
      loadCurrent: () => loadDelivery(this.drawer.context!).then(formOf),
      save: this.save,
      toast: 'retirement.billingStatementDeliveryReports.saved',
    });
  }

  private async save(body: DeliveryForm) {
    const context = this.drawer.context!;
    const sendChange = () => ask.done(context.company, rels.billing, { method: 'PATCH', body });
    const isSaved = async () => {
      const { billDelivery } = await loadDelivery(context);
      return billDelivery === body.billDelivery;
    };
    try {
      await this.request.send(sendChange, isSaved);
    } catch (error) {
      await this.load.reload();
      // A colleague has made another change. Their choice is shown instead of this one.
      if (this.load.value?.billingStatementDeliveryIsProcessing) this.setEditMode(false);
      throw error;
    }
    await this.load.reload();
    this.setEditMode(false);
  }
}
