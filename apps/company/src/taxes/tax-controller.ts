import { type AvailableLocalTax, type ClientTax, type StateTaxes, TAXES, type TaxInfoGroup, taxService } from '@vandrel/company/taxes';
import { Action } from '@vandrel/framework/action';
import { listOf, orGone, storedIn } from '@vandrel/framework/answers';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { agreed } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { isRefusal } from '@vandrel/framework/sent-once';
import { ToastFactory } from '@vandrel/framework/toasts';
import { difference, intersection } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { Key } from '../texts/en';
import { deleteQuestion, linkedTo } from './linked-taxes';
import { detailOf, statesOf, type TaxPart, taxesOf } from './state-taxes';
import { taxReports } from './tax-analytics';

export interface TaxContext {
  /** Of one state, whole. */
  stateAndLocalTax: StateTaxes;
  /** The company pays taxes of other states, too: all of this one can go. */
  allowDeleteAll: boolean;
  /** Told when somebody begins to save, and when it is done. */
  timing?: { save(): void; saved(): void };
}

/** As they are by now: some may have come or gone since the list was read. */
export async function stateTaxesOf({ caid }: ClientSelectionItem, state: string): Promise<TaxInfoGroup> {
  const group = (await statesOf(caid)).find(({ stateGeoAreaType }) => stateGeoAreaType.value === state);
  return group ? detailOf(caid, group) : {};
}
const allOf = (group: TaxInfoGroup): ClientTax[] => [...taxesOf(group, 'state'), ...taxesOf(group, 'local')];

/** The taxes of one state. */
export class TaxController {
  part: TaxPart = 'state';
  readonly drawer = new DrawerBase<TaxContext>();
  readonly load = new Load(stateTaxesOf, { follows: TAXES });
  /** What could be added to the local ones. */
  choice: readonly AvailableLocalTax[] = [];
  readonly offering = new Action(() => this.offer(), 'company.taxes.choice');
  readonly adding = new Action((taxIds: string[]) => this.add(taxIds), 'company.taxes');
  readonly deleting = new Action((taxes: readonly ClientTax[], several?: Key) => this.delete(taxes, several), 'company.taxes');
  private company: ClientSelectionItem | undefined = undefined;

  constructor() {
    observed(this);
  }
  connect({ id, company }: Place) {
    this.company = company;
    const init = () => {
      this.part = this.group?.state ? 'state' : 'local';
      void this.load.run(company!, this.state!.value);
    };
    void this.drawer.register(this, { id, init });
    return this.load.end;
  }

  get state() {
    return this.group?.stateGeoAreaType;
  }
  turnTo(part: TaxPart): void {
    this.part = part;
  }
  edit(): void {
    taxReports.edit();
    const { timing } = this.drawer.context!;
    const context = { state: this.state!, part: this.part, timing };
    void this.drawer.open('vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationEditDrawer', context);
  }
  /** With those that can’t be there without it. */
  deleteOne(tax: ClientTax): void {
    void this.deleting.run(linkedTo(tax, this.load.value!));
  }
  deleteAll(): void {
    void this.deleting.run(this.all, 'company.taxes.deleteState');
  }

  private get all() {
    return allOf(this.load.value!);
  }
  private get group() {
    return this.drawer.context?.stateAndLocalTax;
  }
  private get caid() {
    return { caid: this.company!.caid };
  }
  /** Asks for those that the company has in this state by then, also once the drawer has gone. */
  private presentIds() {
    const { company, state } = this;
    return async () => allOf(await stateTaxesOf(company!, state!.value)).map(({ taxId }) => taxId);
  }
  private async offer() {
    this.choice = [];
    const { localTaxes } = await taxService.availableLocalTaxes(this.caid, { state: this.state!.value });
    runInAction(() => {
      this.choice = listOf(localTaxes).filter(({ regulationJurisdiction }) => regulationJurisdiction);
    });
  }
  private async add(taxIds: string[]) {
    if (taxIds.length === 0) return;
    const present = this.presentIds();
    const adding = taxService.addLocalTaxes(this.caid, { taxIds }).then((answer) => storedIn(answer, 'stateAndLocalTaxes'));
    await adding.catch(async (error) => {
      // They may be there all the same: only the answer is lost.
      if (isRefusal(error) || difference(taxIds, await present().catch(() => [])).length > 0) throw error;
    });
    taxReports.addLocal(taxIds.length);
    const added: Key = taxIds.length === 1 ? 'company.taxes.added.one' : 'company.taxes.added';
    await inject(ToastFactory).showSimpleToast(inject(LocaleService).text(added, [taxIds.length]));
  }
  private async delete(taxes: readonly ClientTax[], several?: Key) {
    if (!(await agreed(deleteQuestion(taxes, several)))) return;
    const isLast = taxes.length === this.all.length;
    const taxIds = taxes.map(({ taxId }) => taxId);
    const present = this.presentIds();
    const look = async () => intersection(taxIds, await present()).length > 0;
    await orGone(taxService.deleteClientTaxes(this.caid, { taxIds }), look);
    taxReports.remove(taxes.length);
    if (isLast) await this.drawer.goBack(undefined, 'saved');
    await inject(ToastFactory).showSimpleToast('company.taxes.deleted' satisfies Key);
  }
}
