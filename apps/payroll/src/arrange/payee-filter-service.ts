import { ensureDeleted } from '@vandrel/framework/answers';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { FilterGroupRecord } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { criteriaOf, everybodyFilter, type PayeeFilter, savedFilter } from '../model/payee-filter';
import { PayrollState } from '../state/payroll-state';

export class PayeeFilterService {
  static readonly registeredName = 'payrollAdvancedFilterService';
  private readonly state = inject(PayrollState);

  constructor() {
    observed(this);
  }

  /** The saved filters. They are loaded when a payroll is opened. */
  get savedFilters(): readonly PayeeFilter[] {
    return this.groups.map(savedFilter);
  }
  /**
   * The filter that a payroll opens with: the user's default, or else the one that they used last.
   */
  get defaultPreference(): PayeeFilter {
    const { default_filter, filter } = this.state.payrollPreferences;
    const findSaved = (id: string | undefined) => this.savedFilters.find((one) => one.id === id);
    // A saved filter may have been changed or deleted since, so it is looked up by its id.
    const lastFilter = filter?.id === undefined ? filter : findSaved(filter.id);
    return findSaved(default_filter) ?? lastFilter ?? everybodyFilter;
  }

  /**
   * Returns the keys of payees who match the criteria now. Payees may stop matching once they are
   * paid, so keep the result until the user chooses a filter again.
   */
  loadMatchingPayeeIds(filter: PayeeFilter): Promise<readonly string[]> {
    return payrollService.filteredPayees(this.state.key, { criteria: criteriaOf(filter) });
  }

  /** Loads the filter again, because a colleague may have changed it. */
  async loadFilter(id: string): Promise<FilterGroupRecord | undefined> {
    const { clientId } = this.state.key;
    const filterGroups = await payrollService.filterGroups({ clientId });
    return filterGroups.find((one) => one.id.entityKey === id);
  }
  async save(group: FilterGroupRecord): Promise<PayeeFilter> {
    const { clientId } = this.state.key;
    await payrollService.saveFilterGroup({ clientId }, group);
    const { groups } = this;
    const isSame = ({ id }: FilterGroupRecord) => id.entityKey === group.id.entityKey;
    const filterGroups = groups.some(isSame)
      ? groups.map((one) => (isSame(one) ? group : one))
      : [...groups, group];
    this.state.receiveClientData(clientId, { filterGroups });
    return savedFilter(group);
  }
  async delete(id: string): Promise<void> {
    const { clientId } = this.state.key;
    await ensureDeleted(payrollService.deleteFilterGroup({ clientId }, { id }), () =>
      this.loadFilter(id),
    );
    this.state.receiveClientData(clientId, {
      filterGroups: this.groups.filter((one) => one.id.entityKey !== id),
    });
  }

  private get groups(): readonly FilterGroupRecord[] {
    return this.state.clientPayrollData?.filterGroups ?? [];
  }
}
