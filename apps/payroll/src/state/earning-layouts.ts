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
const isEnteredAutomatically = ({ kind, recurring, payRateTypeId }: ClientPayComponent) =>
  recurring && !(kind === 'earning' && payRateTypeId === 'HOUR');
const isEnteredByUser = (component: ClientPayComponent) =>
  component.kind === 'earning' && !isEnteredAutomatically(component);

const measures: Record<PayRateType, readonly string[]> = {
  HOUR: ['HOURS', 'RATE'],
  UNIT: ['UNITS', 'RATE'],
  AMOUNT: ['AMOUNT'],
};
function measuresOf(component: ClientPayComponent): readonly string[] {
  const { kind, calcTypeId, payRateTypeId } = component;
  if (kind !== 'deduction' && !isEnteredAutomatically(component))
    return measures[payRateTypeId] ?? measures.AMOUNT;
  return calcTypeId === 'PERCENTAGE' ? ['PERCENT', 'AMOUNT'] : ['AMOUNT'];
}
/** Returns the default columns of a pay component in a layout. */
export const columnsOf = (component: ClientPayComponent) =>
  measuresOf(component).map((measure, sequence) => ({ measure, sequence }));

/**
 * Creates the layout for companies without any. It has the earnings that the company usually pays,
 * or else all that can be entered. Undefined if there are none.
 */
function createUsualLayout({
  clientPayComponents,
  defaultClientPayComponents,
}: ClientPayrollData): EarningsLayoutRecord | undefined {
  const components = defaultClientPayComponents?.length
    ? defaultClientPayComponents
    : clientPayComponents;
  const earnings = components.filter(isEnteredByUser);
  if (earnings.length === 0) return undefined;
  const pay_components = earnings.map((earning, sequence) => ({
    pk: earning.clientPayComponentId.entityKey,
    audience: null,
    sequence,
    sequence_collection: columnsOf(earning),
  }));
  const name = textOf('payroll.usualEarnings');
  return { id: 'USUAL', name, shared: true, default_rows: 1, owner: '', pay_components };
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
  private chosenListLayoutId: string | undefined = undefined;

  constructor() {
    observed(this);
  }

  private get savedLayouts(): readonly EarningsLayoutRecord[] {
    return this.state.clientPayrollData?.earningsLayouts ?? [];
  }
  get layouts(): readonly EarningsLayoutRecord[] {
    const { clientPayrollData: data } = this.state;
    if (!data || this.savedLayouts.length > 0) return this.savedLayouts;
    const usualLayout = createUsualLayout(data);
    return usualLayout ? [usualLayout] : [];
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
    const { payrollPreferences, selectedPayPeriod, gridLayout } = this.state;
    const layoutId = getLayoutDefaultByFreq(
      selectedPayPeriod?.frequencyType?.name,
      gridLayout,
      payrollPreferences,
      this.isGrouped ? group : undefined,
    );
    return this.getLayout(layoutId);
  }

  /**
   * The id of the layout for all payees, in views without groups. Undefined until one is chosen.
   * Each payee then has the layout of their group.
   */
  get listSelectedLayout(): string | undefined {
    if (this.chosenListLayoutId === usualEarningsLayoutId) return undefined;
    return this.firstExistingLayout(
      this.chosenListLayoutId,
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
    if (!data || this.getEarningsOfLayout(layout).length > 0) return layout;
    return createUsualLayout(data) ?? layout;
  }
  /**
   * Returns the layout that was chosen since the payroll was opened, or else the default, or else
   * the last choice, or else the one named after the group.
   */
  private layoutFor(group: PayTypeGroup): EarningsLayoutRecord | undefined {
    if (!this.isGrouped)
      return this.firstExistingLayout(this.listSelectedLayout, group) ?? this.layouts[0];
    const chosenIds = {
      HOURLY: this.groupHourlySelectedLayout,
      SALARY: this.groupSalarySelectedLayout,
      OTHER: this.groupOtherSelectedLayout,
      VENDOR: undefined,
    };
    const lastId = this.state.payrollPreferences.group_layouts?.[group];
    return (
      this.firstExistingLayout(chosenIds[group], this.getDefaultLayout(group)?.id, lastId, group) ??
      this.layouts[0]
    );
  }
  /** Returns the first layout that still exists. Some may have been deleted. */
  private firstExistingLayout(
    ...ids: readonly (string | undefined)[]
  ): EarningsLayoutRecord | undefined {
    return ids.map(this.getLayout).find((layout) => layout !== undefined);
  }

  /**
   * Selects a layout. Without a group, it applies to all displayed payees. Without a layout, the
   * default applies again.
   */
  setSelectedLayout(layoutId: string | undefined, group?: PayTypeGroup): void {
    if (layoutId === undefined || !this.isGrouped) this.chosenListLayoutId = layoutId;
    if (layoutId !== undefined && !this.isGrouped) return;
    if (!group || group === 'HOURLY') this.groupHourlySelectedLayout = layoutId;
    if (!group || group === 'SALARY') this.groupSalarySelectedLayout = layoutId;
    if (!group || group === 'OTHER') this.groupOtherSelectedLayout = layoutId;
  }

  getEarningsOfLayout(layout: EarningsLayoutRecord | undefined): ClientPayComponent[] {
    const earnings = (layout?.pay_components ?? []).map(({ pk }) =>
      this.clientPayComponents.find((one) => one.clientPayComponentId.entityKey === pk),
    );
    return earnings.filter((earning) => earning !== undefined);
  }

  /**
   * True if the current view can show this pay component. The spreadsheet also shows deductions and
   * recurring pay.
   */
  isOffered(component: ClientPayComponent): boolean {
    return this.state.gridLayout === GRID_LAYOUT_GRID
      ? component.kind !== 'otherItem'
      : isEnteredByUser(component);
  }

  /**
   * Adds empty lines for the earnings of the layout to a check. They replace empty lines of the
   * previous layout.
   */
  addLayoutEarnings(check: PayrollCheck): void {
    // Checks of other types only have the lines that users add.
    if (check.checkType.value !== 'REGULAR' || check.locallyPrintedIndicator) return;
    const layout = this.getSelectedLayout(check.payee.workerPayType);
    check.offerLines(this.getEarningsOfLayout(layout).filter(isEnteredByUser));
  }
  /** Does the same for all loaded checks of these payees. */
  offerEarnings(payees: readonly PayrollPayee[]): void {
    for (const { checks = [] } of payees) for (const check of checks) this.addLayoutEarnings(check);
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
    const previous = this.savedLayouts.find((one) => one.id === id);
    const earningsLayouts = previous
      ? this.savedLayouts.map((one) => (one.id === id ? layout : one))
      : [...this.savedLayouts, layout];
    this.state.receiveClientData(clientId, { earningsLayouts });
    // If the components are unchanged, only the columns were rearranged.
    if (previous && !isEqual(previous.pay_components, pay_components))
      PayrollState.EVENTS.CUSTOM_LAYOUT_MODIFIED.onNext(id);
  }
  async deleteLayout({ id }: EarningsLayoutRecord): Promise<void> {
    const { clientId } = this.state.key;
    await ensureDeleted(payrollService.deleteEarningsLayout({ clientId }, { id }), () =>
      this.readLayout(id, clientId),
    );
    this.state.receiveClientData(clientId, {
      earningsLayouts: this.savedLayouts.filter((one) => one.id !== id),
    });
    this.announceDefaultLayout();
  }
  /** Tells the views that another layout may apply, after the default was changed or deleted. */
  announceDefaultLayout(): void {
    const layoutId = this.getSelectedLayout('HOURLY')?.id;
    if (layoutId)
      PayrollState.EVENTS.LAYOUT_CHANGED.onNext({ layoutId, isFromDefaultChangeOrDelete: true });
  }
}
