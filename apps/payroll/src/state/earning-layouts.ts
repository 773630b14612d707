import { inject } from '@vandrel/framework/injector';
import type { ClientPayComponent, EarningsLayoutRecord, PayTypeGroup } from '@vandrel/payroll/records';
import { makeAutoObservable } from 'mobx';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollState } from './payroll-state';

/** The earnings that a layout offers on each check, and which layout each group of payees is shown in. */
export class EarningLayouts {
  static readonly registeredName = 'EarningLayouts';
  groupHourlySelectedLayout: string | undefined = undefined;
  groupSalarySelectedLayout: string | undefined = undefined;
  groupOtherSelectedLayout: string | undefined = undefined;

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

  /** The layout chosen for the group, else the one with the group's name, else the first. */
  getSelectedLayout(group: PayTypeGroup): EarningsLayoutRecord | undefined {
    const chosen = { HOURLY: this.groupHourlySelectedLayout, SALARY: this.groupSalarySelectedLayout, OTHER: this.groupOtherSelectedLayout };
    const ids = [group === 'VENDOR' ? undefined : chosen[group], group];
    return ids.map(this.getLayout).find((layout) => layout !== undefined) ?? this.layouts[0];
  }

  /** Without a group, for all of them. Without a layout, back to the default. */
  setSelectedLayout(layoutId: string | undefined, group?: PayTypeGroup): void {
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
}
