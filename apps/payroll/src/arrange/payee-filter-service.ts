import { ensureDeleted } from '@vandrel/framework/answers';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { FilterGroupRecord } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { criteriaOf, everybodyFilter, type PayeeFilter, savedFilter } from '../model/payee-filter';
import { PayrollState } from '../state/payroll-state';

/** The filters that the company has saved, and whom a filter chooses. */
export class PayeeFilterService {
  static readonly registeredName = 'payrollAdvancedFilterService';
  private readonly state = inject(PayrollState);

  constructor() {
    observed(this);
  }

  /** There as soon as a payroll is open. */
  get saved(): readonly PayeeFilter[] {
    return this.groups.map(savedFilter);
  }
  /** What a payroll is opened with: the user's default, else whom they have looked at last. */
  get defaultPreference(): PayeeFilter {
    const { default_filter, filter } = this.state.payrollPreferences;
    const find = (id: string | undefined) => this.saved.find((one) => one.id === id);
    // A saved one may have been changed since, or be gone.
    return find(default_filter) ?? (filter?.id === undefined ? filter : find(filter.id)) ?? everybodyFilter;
  }

  /** The keys of those who meet the criteria now. Whoever is paid meanwhile may not do so any more: keep the answer until somebody chooses again. */
  payeesOf(filter: PayeeFilter): Promise<readonly string[]> {
    return payrollService.filteredPayees(this.state.key, { criteria: criteriaOf(filter) });
  }

  /** As it is by now: the company shares them. */
  async read(id: string): Promise<FilterGroupRecord | undefined> {
    const { clientId } = this.state.key;
    return (await payrollService.filterGroups({ clientId })).find((one) => one.id.entityKey === id);
  }
  async save(group: FilterGroupRecord): Promise<PayeeFilter> {
    const { clientId } = this.state.key;
    await payrollService.saveFilterGroup({ clientId }, group);
    const { groups } = this;
    const at = groups.findIndex(({ id }) => id.entityKey === group.id.entityKey);
    this.state.receiveClientData(clientId, { filterGroups: groups.toSpliced(at < 0 ? groups.length : at, 1, group) });
    return savedFilter(group);
  }
  async delete(id: string): Promise<void> {
    const { clientId } = this.state.key;
    await ensureDeleted(payrollService.deleteFilterGroup({ clientId }, { id }), () => this.read(id));
    this.state.receiveClientData(clientId, { filterGroups: this.groups.filter((one) => one.id.entityKey !== id) });
  }

  private get groups(): readonly FilterGroupRecord[] {
    return this.state.clientPayrollData?.filterGroups ?? [];
  }
}
