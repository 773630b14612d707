import { ensureDeleted } from '@vandrel/framework/answers';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type {
  ClientPayComponent,
  ClientPayrollData,
  EarningsLayoutRecord,
  PayRateType,
  PayTypeGroup,
} from '@vandrel/payroll/records';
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

/** Stands for no layout. Each payee then has the layout of their group. */
export const usualEarningsLayoutId = '';

/** True for layouts created by a user. Those of the service can't be changed. */
export const isCustom = ({ owner }: EarningsLayoutRecord): boolean => owner !== '';

/**
 * True for recurring pay, whose figure is entered automatically. Hours always have to be entered,
 * even if the service marks their earning as recurring.
 */
const isStanding = ({ kind, recurring, payRateTypeId }: ClientPayComponent) =>
  recurring && !(kind === 'earning' && payRateTypeId === 'HOUR');
const isEntered = (component: ClientPayComponent) =>
  component.kind === 'earning' && !isStanding(component);

const measures: Record<PayRateType, readonly string[]> = {
  HOUR: ['HOURS', 'RATE'],
  UNIT: ['UNITS', 'RATE'],
  AMOUNT: ['AMOUNT'],
};
/** Returns the default columns of a pay component in a layout. */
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

/**
 * Returns the layout for companies without any. It has the earnings that the company usually pays,
 * or else all that can be entered.
 */
function layoutsWithoutAny({
  clientPayComponents,
  defaultClientPayComponents,
}: ClientPayrollData): EarningsLayoutRecord[] {
  const usual = defaultClientPayComponents?.length
    ? defaultClientPayComponents
    : clientPayComponents;
  const pay_components = usual.filter(isEntered).map((one, sequence) => ({
    pk: one.clientPayComponentId.entityKey,
    audience: null,
    sequence,
    sequence_collection: columnsOf(one),
  }));
  const name = textOf('payroll.usualEarnings');
  return pay_components.length > 0
    ? [{ id: 'USUAL', name, shared: true, default_rows: 1, owner: '', pay_components }]
    : [];
}

/**
 * The earnings layouts: which earnings are offered on each check, and which layout each group of
 * payees has.
 */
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
  /** True if no layout has a field for pay. */
  get areEmpty(): boolean {
    return ![this.getSelectedLayout('HOURLY'), ...this.layouts].some((layout) =>
      this.getEarningsOfLayout(layout).some(this.isOffered),
    );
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
  /**
   * Returns the user's default layout for payrolls of this frequency. In the grouped view, each
   * group has its own.
   */
  getDefaultLayout(group?: PayTypeGroup): EarningsLayoutRecord | undefined {
    const { payrollPreferences: preferences, selectedPayPeriod } = this.state;
    const of = this.isGrouped ? group : undefined;
    return this.getLayout(
      getLayoutDefaultByFreq(
        selectedPayPeriod?.frequencyType?.name,
        this.state.gridLayout,
        preferences,
        of,
      ),
    );
  }

  /**
   * The id of the layout for all payees, in views without groups. Undefined until one is chosen.
   * Each payee then has the layout of their group.
   */
  get listSelectedLayout(): string | undefined {
    if (this.chosenForList === usualEarningsLayoutId) return undefined;
    return this.firstOf(
      this.chosenForList,
      this.getDefaultLayout()?.id,
      this.state.payrollPreferences.list_layout,
    )?.id;
  }
  /**
   * Returns the layout of a group. If the company no longer has any of its earnings, it is
   * replaced.
   */
  getSelectedLayout(group: PayTypeGroup): EarningsLayoutRecord | undefined {
    const { clientPayrollData: data } = this.state;
    const layout = this.layoutFor(group);
    return data && this.getEarningsOfLayout(layout).length === 0
      ? (layoutsWithoutAny(data)[0] ?? layout)
      : layout;
  }
  /**
   * Returns the layout that was chosen since the payroll was opened, or else the default, or else
   * the last choice, or else the one named after the group.
   */
  private layoutFor(group: PayTypeGroup): EarningsLayoutRecord | undefined {
    if (!this.isGrouped) return this.firstOf(this.listSelectedLayout, group) ?? this.layouts[0];
    const chosen = {
      HOURLY: this.groupHourlySelectedLayout,
      SALARY: this.groupSalarySelectedLayout,
      OTHER: this.groupOtherSelectedLayout,
    };
    const now = group === 'VENDOR' ? undefined : chosen[group];
    const last = this.state.payrollPreferences.group_layouts?.[group];
    return this.firstOf(now, this.getDefaultLayout(group)?.id, last, group) ?? this.layouts[0];
  }
  /** Returns the first layout that still exists. Some may have been deleted. */
  private firstOf(...ids: readonly (string | undefined)[]): EarningsLayoutRecord | undefined {
    return ids.map(this.getLayout).find((layout) => layout !== undefined);
  }

  /**
   * Selects a layout. Without a group, it applies to all displayed payees. Without a layout, the
   * default applies again.
   */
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

  /**
   * True if the current view can show this pay component. The spreadsheet also shows deductions and
   * recurring pay.
   */
  isOffered(component: ClientPayComponent): boolean {
    return this.state.gridLayout === GRID_LAYOUT_GRID
      ? component.kind !== 'otherItem'
      : isEntered(component);
  }

  /**
   * Adds empty lines for the earnings of the layout to a check. They replace empty lines of the
   * previous layout.
   */
  addLayoutEarnings(check: PayrollCheck): void {
    // Checks of other types only have the lines that users add.
    if (check.checkType.value !== 'REGULAR' || check.locallyPrintedIndicator) return;
    check.offerLines(
      this.getEarningsOfLayout(this.getSelectedLayout(check.payee.workerPayType)).filter(isEntered),
    );
  }
  /** Does the same for all loaded checks of these payees. */
  offerEarnings(items: readonly PayrollPayee[]): void {
    for (const item of items) for (const check of item.checks ?? []) this.addLayoutEarnings(check);
  }

  /** Loads the latest version of a layout, because a colleague may have changed or deleted it. */
  async readLayout(
    id: string,
    clientId = this.state.key.clientId,
  ): Promise<EarningsLayoutRecord | undefined> {
    const earningsLayouts = await payrollService.earningsLayouts({ clientId });
    return earningsLayouts.find((layout) => layout.id === id);
  }
  async saveLayout(
    layout: EarningsLayoutRecord,
    clientId = this.state.key.clientId,
  ): Promise<void> {
    await payrollService.saveEarningsLayout({ clientId }, layout);
    const { id, pay_components } = layout;
    const known = this.stored.find((one) => one.id === id);
    const earningsLayouts = known
      ? this.stored.map((one) => (one.id === id ? layout : one))
      : [...this.stored, layout];
    this.state.receiveClientData(clientId, { earningsLayouts });
    // If the components are unchanged, only the columns were rearranged.
    if (known && !isEqual(known.pay_components, pay_components))
      PayrollState.EVENTS.CUSTOM_LAYOUT_MODIFIED.onNext(id);
  }
  async deleteLayout({ id }: EarningsLayoutRecord): Promise<void> {
    const { clientId } = this.state.key;
    await ensureDeleted(payrollService.deleteEarningsLayout({ clientId }, { id }), () =>
      this.readLayout(id, clientId),
    );
    this.state.receiveClientData(clientId, {
      earningsLayouts: this.stored.filter((one) => one.id !== id),
    });
    this.tellOfDefault();
  }
  /** Tells the views that another layout may apply, after the default was changed or deleted. */
  tellOfDefault(): void {
    const layoutId = this.getSelectedLayout('HOURLY')?.id;
    if (layoutId)
      PayrollState.EVENTS.LAYOUT_CHANGED.onNext({ layoutId, isFromDefaultChangeOrDelete: true });
  }
}
