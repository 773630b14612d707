import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { Filters } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { FilterCriterion } from '@vandrel/payroll/records';
import { makeObservable, observableRef, reaction } from 'mobx';
import { customFilter } from '../model/payee-filter';
import type { PayeeFilterContext, PayeeFiltersAnswer } from './drawer-contexts';
import { criteriaIn, criteriaTable, valuesOf } from './payee-criteria';
import { PayeeFilters } from './payee-filters';

interface Entry {
  id: string;
  name: string;
  /** Under the name, for later payrolls. */
  isKept: boolean;
  criteria: readonly FilterCriterion[];
}

/** A choice of payees by what they have in common, with how many that are now. */
export class PayeeFilterController {
  filters = new Filters({});
  readonly found = new Load((criteria: readonly FilterCriterion[]) => this.payees.payeesOf(customFilter(criteria)));
  readonly edit = new EditDrawer<Entry, PayeeFilterContext>({
    open: (context) => this.open(context),
    save: (entry) => this.apply(entry),
    handsBack: true,
  });
  private onEvent: PayeeFilterContext['onEvent'];

  constructor(private readonly payees = inject(PayeeFilters)) {
    makeObservable(this, { filters: observableRef });
  }

  connect(place: Place) {
    this.edit.connect(place);
    return [reaction(() => this.criteria, this.choose), this.found.end];
  }

  private open({ group, criteria = group?.criteria ?? [], onEvent }: PayeeFilterContext): Entry {
    this.onEvent = onEvent;
    this.filters = new Filters(criteriaTable(criteria));
    this.filters.start(valuesOf(criteria));
    this.count();
    return {
      id: group?.id.entityKey ?? crypto.randomUUID(),
      name: group?.displayName ?? '',
      isKept: group !== undefined,
      criteria: this.criteria,
    };
  }

  private get criteria(): FilterCriterion[] {
    return criteriaIn(this.filters);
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
