import {
  type AvailableLocalTax,
  type ClientTax,
  newTaxAttributes,
  type StateTaxes,
  TAXES_CHANGED,
  type TaxGeoArea,
  type TaxInfoGroup,
  taxService,
} from '@vandrel/company/taxes';
import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { isRefusal } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { agreed } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import type { Key } from '../texts/en';
import { deleteQuestion, taxesDeletedWith } from './linked-taxes';
import { idOf } from './local-choice';
import {
  asSentByService,
  loadStateTaxDetails,
  type TaxPart,
  taxesOf,
  withOnlyTaxes,
} from './state-taxes';
import { taxAnalytics } from './tax-analytics';

const textOf = translator<Key>();

export interface StateTaxesDrawerContext {
  /** One state with all its taxes, even if a search hides some of them. */
  stateAndLocalTax: StateTaxes;
  /**
   * True if the company also pays taxes in other states. All taxes of this state can then be
   * deleted.
   */
  allowDeleteAll: boolean;
  /** Called when a save starts and when it has finished, to measure the time. */
  timing?: { save(): void; saved(): void };
}

/** Returns the local taxes that the company can add in a state. */
async function availableLocalTaxes(
  caid: string,
  stateGeoAreaType: TaxGeoArea,
): Promise<AvailableLocalTax[]> {
  const taxes = await taxService.availableLocalTaxes(
    { caid },
    { stateGeoAreaType, asOfDate: null },
  );
  return taxes.map(({ regIds, regulationJurisdiction }) => ({
    regIds,
    regulationJurisdiction: { stateName: stateGeoAreaType.name, ...regulationJurisdiction },
  }));
}

const allOf = (group: TaxInfoGroup): ClientTax[] => [
  ...taxesOf(group, 'state'),
  ...taxesOf(group, 'local'),
];

export class StateTaxesController {
  part: TaxPart = 'state';
  readonly drawer = new DrawerBase<StateTaxesDrawerContext>();
  readonly load = new Load(loadStateTaxDetails, { follows: TAXES_CHANGED });
  /** The names of the taxes that were added last. */
  addedTaxNames: readonly string[] = [];
  /** The local taxes that can be added. */
  addableTaxes: readonly AvailableLocalTax[] = [];
  readonly offering = new Action(() => this.loadAddableTaxes(), 'company.taxes.choice');
  readonly adding = new Action((taxIds: string[]) => this.add(taxIds), 'company.taxes');
  readonly deleting = new Action(
    (taxes: readonly ClientTax[], textForSeveral?: Key) => this.delete(taxes, textForSeveral),
    'company.taxes',
  );
  private company!: ClientSelectionItem;

  constructor() {
    observed(this);
  }
  connect({ id, company }: PlaceInCompany) {
    this.company = company;
    const init = () => {
      this.part = this.group?.state ? 'state' : 'local';
      void this.load.clearAndLoad(company, this.state!);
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
    taxAnalytics.edit();
    const { timing } = this.drawer.context!;
    const context = { state: this.state!, part: this.part, timing };
    void this.drawer.open(
      'vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationEditDrawer',
      context,
    );
  }
  /** Deletes a tax, and all others that can't exist without it. */
  deleteOne(tax: ClientTax): void {
    void this.deleting.run(taxesDeletedWith(tax, this.load.value!));
  }
  deleteAll(): void {
    void this.deleting.run(this.allTaxes, 'company.taxes.deleteState');
  }

  forgetAdded(): void {
    this.addedTaxNames = [];
  }

  private get allTaxes() {
    return allOf(this.load.value!);
  }
  private get group() {
    return this.drawer.context?.stateAndLocalTax;
  }
  private async loadAddableTaxes() {
    this.addableTaxes = [];
    const taxes = await availableLocalTaxes(this.company.caid, this.state!);
    this.addableTaxes = taxes;
  }
  private async add(ids: string[]) {
    if (ids.length === 0) return;
    const { caid } = this.company;
    // The drawer may close while the taxes are being added, and then no longer has a state.
    const state = this.state!;
    const chosenTaxes = this.addableTaxes.filter((tax) => ids.includes(idOf(tax)));
    await taxService.addLocalTaxes({ caid }, newTaxAttributes(chosenTaxes)).catch(async (error) => {
      // If the taxes can't be added any more, they were stored and only the response was lost.
      if (isRefusal(error)) throw error;
      const stillAddable = await availableLocalTaxes(caid, state).catch(() => chosenTaxes);
      if (stillAddable.some((tax) => ids.includes(idOf(tax)))) throw error;
    });
    this.addedTaxNames = chosenTaxes.map(({ regulationJurisdiction: { taxName } }) => taxName);
    taxAnalytics.addLocal(ids.length);
    const added: Key = ids.length === 1 ? 'company.taxes.added.one' : 'company.taxes.added';
    await toast(textOf(added, ids.length));
  }
  private async delete(taxes: readonly ClientTax[], textForSeveral?: Key) {
    const isConfirmed = await agreed(deleteQuestion(taxes, textForSeveral));
    if (!isConfirmed) return;
    const { company } = this;
    // The drawer may close while the taxes are being deleted, and then no longer has a state.
    const state = this.state!;
    const isLast = taxes.length === this.allTaxes.length;
    const taxIds = taxes.map(({ taxId }) => taxId);
    const areLeft = async () => {
      const presentTaxes = allOf(await loadStateTaxDetails(company, state));
      return presentTaxes.some(({ taxId }) => taxIds.includes(taxId));
    };
    const taxInfoGroup = asSentByService(withOnlyTaxes(taxes, this.load.value!));
    const deletion = taxService.deleteClientTaxes(
      { caid: company.caid },
      { taxInfoGroup, asOfDate: null },
    );
    await ensureDeleted(deletion, areLeft);
    taxAnalytics.remove(taxes.length);
    if (isLast) await this.drawer.goBack(undefined, 'saved');
    await toast('company.taxes.deleted');
  }
}
