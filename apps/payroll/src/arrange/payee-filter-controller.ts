import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { Filters, options } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { ClientEntry, FilterCriterion, FilterKey } from '@vandrel/payroll/records';
import { groupBy, mapValues } from 'es-toolkit';
import { makeObservable, observableRef, reaction } from 'mobx';
import { PayrollState } from '../state/payroll-state';
import type { PayeeFilterContext, PayeeFiltersAnswer } from './drawer-contexts';
import { customFilter } from './payee-filter';
import { PayeeFilters } from './payee-filters';

interface Entry {
  id: string;
  name: string;
  /** Under the name, for later payrolls. */
  isKept: boolean;
  criteria: readonly FilterCriterion[];
}

/** By what people can be chosen here, and what is chosen already. Where a company has only one of something, that chooses nobody. */
function table(text: (key: string) => string, chosen: Partial<Record<FilterKey, readonly FilterCriterion[]>>) {
  const data = inject(PayrollState).clientPayrollData;
  const named = (some: readonly ClientEntry[] = []) => Object.fromEntries(some.map(({ id, name }) => [id, name]));
  const texts = (keys: Readonly<Record<string, string>>) => mapValues(keys, text);
  const all: Record<FilterKey, Record<string, string>> = {
    CHECK: texts({ UNPAID: 'payroll.arrange.filter.UNPAID', PAID: 'payroll.arrange.filter.PAID' }),
    PAY_TYPE: texts({
      HOURLY: 'payroll.entry.section.HOURLY',
      SALARY: 'payroll.entry.section.SALARY',
      OTHER: 'payroll.entry.section.OTHER',
      VENDOR: 'payroll.entry.section.VENDOR',
    }),
    SHIFT: named(data?.clientShifts),
    POSITION: named(data?.clientPositions),
    ORGANIZATION: Object.fromEntries((data?.clientOrganizations ?? []).map(({ shortName }) => [shortName, shortName])),
    LOCATION: named(data?.clientLocations),
    PAY_FREQUENCY: named(data?.clientDefinedPayFrequencyList),
  };
  const useful = Object.entries(all).filter(([key, choices]) => chosen[key as FilterKey] || Object.keys(choices).length > 1);
  return Object.fromEntries(
    useful.map(([key, choices]) => {
      const some = chosen[key as FilterKey] ?? [];
      // Some may have gone from the company since.
      const texts = { ...Object.fromEntries(some.map(({ value, displayName }) => [value, displayName])), ...choices };
      const first = some.map(({ value }) => value);
      return [key, options(texts, first, text(`payroll.arrange.filter.${key}`))];
    }),
  );
}

/** A choice of payees by what they have in common, with how many that are now. */
export class PayeeFilterController {
  filters = new Filters({});
  readonly found = new Load((criteria: readonly FilterCriterion[]) => this.payees.payeesOf(customFilter(criteria)));
  readonly edit = new EditDrawer<Entry, PayeeFilterContext>({
    open: (context) => this.open(context),
    save: (entry) => this.apply(entry),
  });
  private onEvent: PayeeFilterContext['onEvent'];

  constructor(
    private readonly text: (key: string) => string,
    private readonly payees = inject(PayeeFilters),
  ) {
    makeObservable(this, { filters: observableRef });
  }

  connect(place: Place) {
    this.edit.connect(place);
    return [reaction(() => this.criteria, this.choose), this.found.end];
  }

  private open({ group, criteria = group?.criteria ?? [], onEvent }: PayeeFilterContext): Entry {
    this.onEvent = onEvent;
    const byKey = groupBy(criteria, ({ key }) => key);
    this.filters = new Filters(table(this.text, byKey));
    this.count();
    return {
      id: group?.id.entityKey ?? crypto.randomUUID(),
      name: group?.displayName ?? '',
      isKept: group !== undefined,
      criteria: this.criteria,
    };
  }

  private get criteria(): FilterCriterion[] {
    return this.filters.pills.flatMap((key) => {
      const { texts } = this.filters.table[key] as { texts: Record<string, string> };
      return (this.filters.applied[key] as string[]).map((value) => ({ key: key as FilterKey, value, displayName: texts[value]! }));
    });
  }
  private readonly choose = (criteria: FilterCriterion[]) => {
    this.edit.change({ criteria });
    this.onEvent?.({ name: 'SELECT', data: customFilter(criteria) });
    this.count();
  };
  private count() {
    if (this.criteria.length > 0) void this.found.run(this.criteria);
  }

  private async apply({ id, name, isKept, criteria }: Entry): Promise<PayeeFiltersAnswer> {
    const group = { id: { entityKey: id }, displayName: name.trim(), criteria: [...criteria] };
    const filter = isKept ? await this.payees.save(group) : customFilter(criteria);
    if (isKept) this.onEvent?.({ name: 'CREATE', data: filter });
    this.onEvent?.({ name: 'APPLY', data: filter });
    return { filter };
  }
}
