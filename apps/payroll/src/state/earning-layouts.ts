import { ensureDeleted } from '@vandrel/framework/answers';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { ClientPayComponent, ClientPayrollData, EarningsLayoutRecord, PayRateType, PayTypeGroup } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { isEqual } from 'es-toolkit';
import { PayrollApplicationConstants } from '../constants';
import type { PayrollCheck } from '../model/payroll-check';
import type { PayrollPayee } from '../model/payroll-payee';
import type { Key } from '../texts/en';
import { getLayoutDefaultByFreq } from './payroll-preferences-service';
import { PayrollState } from './payroll-state';

const textOf = translator<Key>();

const { GRID_LAYOUT_LIST, GRID_LAYOUT_GRID } = PayrollApplicationConstants;

/** In place of a layout for all: each payee is shown in that of their group. */
export const usualEarningsLayoutId = '';

/** Somebody has made it. Those that come with the service stay as they are. */
export const isCustom = ({ owner }: EarningsLayoutRecord): boolean => owner !== '';

/** It comes by itself, with its figure. Hours don’t: somebody has to enter them, whatever the service says of their earning. */
const isStanding = ({ kind, recurring, payRateTypeId }: ClientPayComponent) =>
  recurring && !(kind === 'earning' && payRateTypeId === 'HOUR');
const isEntered = (component: ClientPayComponent) => component.kind === 'earning' && !isStanding(component);

const measures: Record<PayRateType, readonly string[]> = { HOUR: ['HOURS', 'RATE'], UNIT: ['UNITS', 'RATE'], AMOUNT: ['AMOUNT'] };
/** The columns that a pay component has in a layout, unless somebody has chosen others. */
export function columnsOf(component: ClientPayComponent) {
  const { kind, calcTypeId, payRateTypeId } = component;
  const all =
    kind === 'deduction' || isStanding(component)
      ? calcTypeId === 'PERCENTAGE'
        ? ['PERCENT', 'AMOUNT']
        : ['AMOUNT']
      : (measures[payRateTypeId] ?? measures.AMOUNT);
  return all.map((measure, sequence) => ({ measure, sequence }));
}

/** What stands in for layouts where a company has none: the earnings that it usually pays, or else all that can be entered. */
function layoutsWithoutAny({ clientPayComponents, defaultClientPayComponents }: ClientPayrollData): EarningsLayoutRecord[] {
  const usual = defaultClientPayComponents?.length ? defaultClientPayComponents : clientPayComponents;
  const pay_components = usual.filter(isEntered).map((one, sequence) => ({
    pk: one.clientPayComponentId.entityKey,
    audience: null,
    sequence,
    sequence_collection: columnsOf(one),
  }));
  const name = textOf('payroll.usualEarnings');
  return pay_components.length > 0 ? [{ id: 'USUAL', name, shared: true, default_rows: 1, owner: '', pay_components }] : [];
}

/** The earnings that a layout offers on each check, and which layout each group of payees is shown in. */
export class EarningLayouts {
  static readonly registeredName = 'EarningLayouts';
  private readonly state = inject(PayrollState);
  groupHourlySelectedLayout: string | undefined = undefined;
  groupSalarySelectedLayout: string | undefined = undefined;
  groupOtherSelectedLayout: string | undefined = undefined;
  private chosenForList: string | undefined = undefined;

  constructor() {
    observed(this);
  }

  private get stored(): readonly EarningsLayoutRecord[] {
    return this.state.clientPayrollData?.earningsLayouts ?? [];
  }
  get layouts(): readonly EarningsLayoutRecord[] {
    const { clientPayrollData: data } = this.state;
    return data && this.stored.length === 0 ? layoutsWithoutAny(data) : this.stored;
  }
  /** No layout has a field for anybody's pay. */
  get areEmpty(): boolean {
    return ![this.getSelectedLayout('HOURLY'), ...this.layouts].some((layout) => this.getEarningsOfLayout(layout).some(this.isOffered));
  }
  get clientPayComponents(): readonly ClientPayComponent[] {
    return this.state.clientPayrollData?.clientPayComponents ?? [];
  }

  getLayout(layoutId: string | undefined): EarningsLayoutRecord | undefined {
    return this.layouts.find((layout) => layout.id === layoutId);
  }

  private get isGrouped(): boolean {
    return this.state.gridLayout !== GRID_LAYOUT_LIST && this.state.gridLayout !== GRID_LAYOUT_GRID;
  }
  /** The user's own for payrolls of this frequency. Where payees stand in groups, each has one. */
  getDefaultLayout(group?: PayTypeGroup): EarningsLayoutRecord | undefined {
    const { payrollPreferences: preferences, selectedPayPeriod } = this.state;
    const of = this.isGrouped ? group : undefined;
    return this.getLayout(getLayoutDefaultByFreq(selectedPayPeriod?.frequencyType?.name, this.state.gridLayout, preferences, of));
  }

  /** Where payees do not stand in groups, one layout shows them all; until somebody chooses one, each is shown in that of their group. */
  get listSelectedLayout(): string | undefined {
    if (this.chosenForList === usualEarningsLayoutId) return undefined;
    return this.firstOf(this.chosenForList, this.getDefaultLayout()?.id, this.state.payrollPreferences.list_layout)?.id;
  }
  /** Of an older one the company may have none of the earnings any more. */
  getSelectedLayout(group: PayTypeGroup): EarningsLayoutRecord | undefined {
    const { clientPayrollData: data } = this.state;
    const layout = this.layoutFor(group);
    return data && this.getEarningsOfLayout(layout).length === 0 ? (layoutsWithoutAny(data)[0] ?? layout) : layout;
  }
  /** The one that was chosen since the payroll was opened, else the user's default, else the last choice, else the one with the group's name. */
  private layoutFor(group: PayTypeGroup): EarningsLayoutRecord | undefined {
    if (!this.isGrouped) return this.firstOf(this.listSelectedLayout, group) ?? this.layouts[0];
    const chosen = { HOURLY: this.groupHourlySelectedLayout, SALARY: this.groupSalarySelectedLayout, OTHER: this.groupOtherSelectedLayout };
    const now = group === 'VENDOR' ? undefined : chosen[group];
    const last = this.state.payrollPreferences.group_layouts?.[group];
    return this.firstOf(now, this.getDefaultLayout(group)?.id, last, group) ?? this.layouts[0];
  }
  /** Some may have been deleted. */
  private firstOf(...ids: readonly (string | undefined)[]): EarningsLayoutRecord | undefined {
    return ids.map(this.getLayout).find((layout) => layout !== undefined);
  }

  /** Without a group, for everybody on the screen. Without a layout, back to the default. */
  setSelectedLayout(layoutId: string | undefined, group?: PayTypeGroup): void {
    if (layoutId === undefined || !this.isGrouped) this.chosenForList = layoutId;
    if (layoutId !== undefined && !this.isGrouped) return;
    if (!group || group === 'HOURLY') this.groupHourlySelectedLayout = layoutId;
    if (!group || group === 'SALARY') this.groupSalarySelectedLayout = layoutId;
    if (!group || group === 'OTHER') this.groupOtherSelectedLayout = layoutId;
  }

  getEarningsOfLayout(layout: EarningsLayoutRecord | undefined): ClientPayComponent[] {
    const earnings = layout?.pay_components.map(({ pk }) =>
      this.clientPayComponents.find((one) => one.clientPayComponentId.entityKey === pk),
    );
    return earnings?.filter((one) => one !== undefined) ?? [];
  }

  /** Whether the screen has a place for it. A spreadsheet has columns for all that pay is made of. */
  isOffered(component: ClientPayComponent): boolean {
    return this.state.gridLayout === GRID_LAYOUT_GRID ? component.kind !== 'otherItem' : isEntered(component);
  }

  /** Offers the earnings of the layout on a check, in place of what another layout has offered and nobody has filled in. */
  addLayoutEarnings(check: PayrollCheck): void {
    // Any other kind has what somebody has put on it.
    if (check.checkType.value !== 'REGULAR' || check.locallyPrintedIndicator) return;
    check.offerLines(this.getEarningsOfLayout(this.getSelectedLayout(check.payee.workerPayType)).filter(isEntered));
  }
  /** The same on all checks of these payees that have been loaded. */
  offerEarnings(items: readonly PayrollPayee[]): void {
    for (const item of items) for (const check of item.checks ?? []) this.addLayoutEarnings(check);
  }

  /** As it is by now: a colleague may have changed or deleted one that is shared. */
  async readLayout(id: string, clientId = this.state.key.clientId): Promise<EarningsLayoutRecord | undefined> {
    return (await payrollService.earningsLayouts({ clientId })).find((layout) => layout.id === id);
  }
  async saveLayout(layout: EarningsLayoutRecord, clientId = this.state.key.clientId): Promise<void> {
    await payrollService.saveEarningsLayout({ clientId }, layout);
    const { id, pay_components } = layout;
    const known = this.stored.find((one) => one.id === id);
    const earningsLayouts = known ? this.stored.map((one) => (one.id === id ? layout : one)) : [...this.stored, layout];
    this.state.receiveClientData(clientId, { earningsLayouts });
    // Else only its columns were arranged.
    if (known && !isEqual(known.pay_components, pay_components)) PayrollState.EVENTS.CUSTOM_LAYOUT_MODIFIED.onNext(id);
  }
  async deleteLayout({ id }: EarningsLayoutRecord): Promise<void> {
    const { clientId } = this.state.key;
    await ensureDeleted(payrollService.deleteEarningsLayout({ clientId }, { id }), () => this.readLayout(id, clientId));
    this.state.receiveClientData(clientId, { earningsLayouts: this.stored.filter((one) => one.id !== id) });
    this.tellOfDefault();
  }
  /** After the default was changed or deleted, another layout may show. */
  tellOfDefault(): void {
    const layoutId = this.getSelectedLayout('HOURLY')?.id;
    if (layoutId) PayrollState.EVENTS.LAYOUT_CHANGED.onNext({ layoutId, isFromDefaultChangeOrDelete: true });
  }
}
