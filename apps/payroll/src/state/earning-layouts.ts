import { inject } from '@vandrel/framework/injector';
import type { ClientPayComponent, EarningsLayoutRecord, PayTypeGroup } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { makeAutoObservable, runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import type { ChecksItem } from '../model/checks-item';
import type { PayrollCheck } from '../model/payroll-check';
import { getLayoutDefaultByFreq } from './payroll-preferences-service';
import { PayrollState } from './payroll-state';

const { GRID_LAYOUT, GRID_LAYOUT_DEFAULT, GRID_LAYOUT_LIST } = PayrollApplicationConstants;

/** In place of a layout for all: each payee is shown in that of their group. */
export const usualEarnings = '';

/** Somebody has made it. Those that come with the service stay as they are. */
export const isCustom = ({ owner }: EarningsLayoutRecord): boolean => owner !== '';

/** The earnings that a layout offers on each check, and which layout each group of payees is shown in. */
export class EarningLayouts {
  static readonly registeredName = 'EarningLayouts';
  groupHourlySelectedLayout: string | undefined = undefined;
  groupSalarySelectedLayout: string | undefined = undefined;
  groupOtherSelectedLayout: string | undefined = undefined;
  private chosenForList: string | undefined = undefined;

  constructor(private readonly state = inject(PayrollState)) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get layouts(): readonly EarningsLayoutRecord[] {
    return this.state.clientPayrollData?.earningsLayouts ?? [];
  }
  get clientPayComponents(): readonly ClientPayComponent[] {
    return this.state.clientPayrollData?.clientPayComponents ?? [];
  }

  getLayout(layoutId: string | undefined): EarningsLayoutRecord | undefined {
    return this.layouts.find((layout) => layout.id === layoutId);
  }

  private get gridLayout(): string {
    return this.state.payrollPreferences[GRID_LAYOUT] ?? GRID_LAYOUT_DEFAULT;
  }
  private get isGrouped(): boolean {
    return this.gridLayout !== GRID_LAYOUT_LIST;
  }
  /** The user's own for payrolls of this frequency. Where payees stand in groups, each has one. */
  getDefaultLayout(group?: PayTypeGroup): EarningsLayoutRecord | undefined {
    const { payrollPreferences: preferences, selectedPayPeriod } = this.state;
    const of = this.isGrouped ? group : undefined;
    return this.getLayout(getLayoutDefaultByFreq(selectedPayPeriod?.frequencyType?.name, this.gridLayout, preferences, of));
  }

  /** Where payees do not stand in groups, one layout shows them all; until somebody chooses one, each is shown in that of their group. */
  get listSelectedLayout(): string | undefined {
    if (this.chosenForList === usualEarnings) return undefined;
    return this.firstOf(this.chosenForList, this.getDefaultLayout()?.id, this.state.payrollPreferences.list_layout)?.id;
  }
  /** The one that was chosen since the payroll was opened, else the user's default, else the last choice, else the one with the group's name. */
  getSelectedLayout(group: PayTypeGroup): EarningsLayoutRecord | undefined {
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

  /** Offers the earnings of the layout on a check, in place of what another layout has offered and nobody has filled in. */
  addLayoutEarnings(check: PayrollCheck, layout = this.getSelectedLayout(check.item.workerPayType)): void {
    // Any other kind has what somebody has put on it.
    if (check.checkType.value !== 'REGULAR' || check.locallyPrintedIndicator) return;
    check.offer(this.getEarningsOfLayout(layout));
  }
  /** The same on all checks of these payees that have been loaded. */
  offerEarnings(items: readonly ChecksItem[]): void {
    for (const item of items) for (const check of item.checks ?? []) this.addLayoutEarnings(check);
  }

  async saveLayout(layout: EarningsLayoutRecord): Promise<EarningsLayoutRecord> {
    const { clientId } = this.state.key;
    const saved = await payrollService.saveEarningsLayout({ clientId }, layout);
    const isKnown = this.getLayout(saved.id) !== undefined;
    this.receive(clientId, isKnown ? this.layouts.map((one) => (one.id === saved.id ? saved : one)) : [...this.layouts, saved]);
    if (isKnown) PayrollState.EVENTS.CUSTOM_LAYOUT_MODIFIED.onNext(saved.id);
    return saved;
  }
  async deleteLayout({ id }: EarningsLayoutRecord): Promise<void> {
    const { clientId } = this.state.key;
    await payrollService.deleteEarningsLayout({ clientId }, { id });
    const others = this.layouts.filter((one) => one.id !== id);
    this.receive(clientId, others);
    this.tellOfDefault();
  }
  /** After the default was changed or deleted, another layout may show. */
  tellOfDefault(): void {
    const layoutId = this.getSelectedLayout('HOURLY')?.id;
    if (layoutId) PayrollState.EVENTS.LAYOUT_CHANGED.onNext({ layoutId, isFromDefaultChangeOrDelete: true });
  }

  /** Unless another company's payroll has been opened meanwhile. */
  private receive(clientId: string, earningsLayouts: EarningsLayoutRecord[]) {
    const { clientPayrollData, key } = this.state;
    if (!clientPayrollData || key.clientId !== clientId) return;
    runInAction(() => {
      this.state.clientPayrollData = { ...clientPayrollData, earningsLayouts };
    });
  }
}
