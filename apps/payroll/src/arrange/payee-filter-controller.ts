import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { Filters } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { FilterCriterion, FilterGroupRecord } from '@vandrel/payroll/records';
import { isEqual } from 'es-toolkit';
import { makeObservable, observableRef, reaction } from 'mobx';
import { customFilter } from '../model/payee-filter';
import type { PayeeFilterContext, PayeeFilterListAnswer } from './drawer-contexts';
import { criteriaIn, filtersOf } from './payee-criteria';
import { PayeeFilterService } from './payee-filter-service';

interface EditedFilter {
  id: string;
  name: string;
  /** True if the filter is saved under its name for later payrolls. */
  isKept: boolean;
  criteria: readonly FilterCriterion[];
}

/**
 * The saved filter in the order in which the drawer lists criteria. The service may use another
 * order, which would look like a change.
 */
const editedFilterOf = ({ id, displayName, criteria }: FilterGroupRecord): EditedFilter => ({
  id: id.entityKey,
  name: displayName,
  isKept: true,
  criteria: criteriaIn(filtersOf(criteria ?? [])),
});

export class PayeeFilterController {
  private readonly service = inject(PayeeFilterService);
  filters = new Filters({});
  readonly matchingPayees = new Load((criteria: readonly FilterCriterion[]) =>
    this.service.loadMatchingPayeeIds(customFilter(criteria)),
  );
  readonly edit: EditDrawer<EditedFilter, PayeeFilterContext> = new EditDrawer({
    open: (context) => this.open(context),
    loadCurrent: ({ group }) => (group && this.edit.value?.isKept ? this.read(group) : undefined),
    save: (entry) => this.apply(entry),
    returnsResult: true,
  });
  private onEvent: PayeeFilterContext['onEvent'];

  constructor() {
    makeObservable(this, { filters: observableRef });
  }

  connect(place: Place) {
    this.edit.connect(place);
    // The fields and the edited filter are kept equal. Each side changes only if it differs, so that
    // this ends. A colleague's changes to the filter also reach the fields this way.
    return [
      reaction(() => this.criteria, this.storeChosenCriteria),
      reaction(() => this.edit.value?.criteria, this.showCriteria),
      this.matchingPayees.end,
    ];
  }

  private open({
    group,
    criteria = group?.criteria ?? [],
    onEvent,
  }: PayeeFilterContext): EditedFilter {
    this.onEvent = onEvent;
    this.filters = filtersOf(criteria);
    return group
      ? editedFilterOf(group)
      : { id: crypto.randomUUID(), name: '', isKept: false, criteria: this.criteria };
  }
  private async read(group: FilterGroupRecord): Promise<EditedFilter> {
    const currentGroup = await this.service.loadFilter(group.id.entityKey);
    return editedFilterOf(currentGroup ?? group);
  }

  private get criteria(): FilterCriterion[] {
    return criteriaIn(this.filters);
  }
  private readonly showCriteria = (criteria: readonly FilterCriterion[] = []) => {
    if (!isEqual(criteria, this.criteria)) this.filters = filtersOf(criteria);
  };
  private readonly storeChosenCriteria = (criteria: FilterCriterion[]) => {
    if (!isEqual(criteria, this.edit.value?.criteria)) {
      this.edit.change({ criteria });
      this.onEvent?.({ name: 'SELECT', data: customFilter(criteria) });
    }
    this.countPayees();
  };
  private countPayees() {
    if (this.criteria.length > 0) void this.matchingPayees.clearAndLoad(this.criteria);
  }

  private async apply({
    id,
    name,
    isKept,
    criteria,
  }: EditedFilter): Promise<PayeeFilterListAnswer> {
    const savedFilter = {
      id: { entityKey: id },
      displayName: name.trim(),
      criteria: [...criteria],
    };
    const filter = isKept ? await this.service.save(savedFilter) : customFilter(criteria);
    if (isKept) this.onEvent?.({ name: 'CREATE', data: filter });
    this.onEvent?.({ name: 'APPLY', data: filter });
    return { filter };
  }
}
