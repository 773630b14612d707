import { UNITS_CHANGED } from '@vandrel/company/organizations';
import { today } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
import { Filters, optionsFilter } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { reaction } from 'mobx';
import { dateStatusOf, dateStatusTexts } from '../charges/job-or-assignment-form';
import { unitAnalytics } from './unit-analytics';
import { unitsOf } from './unit-service';
import { matchingNodes, type UnitNode, withDescendants } from './unit-tree';

export class UnitsController {
  search = '';
  /** The id of the unit that was opened or saved last. */
  current: string | undefined = undefined;
  readonly filters = new Filters({
    span: optionsFilter(dateStatusTexts, ['current', 'coming'], 'company.charge.span'),
  });
  readonly load = new Load((company: ClientSelectionItem) => this.loadUnits(company), {
    follows: UNITS_CHANGED,
  });
  /** The names of the units that were added since the tab was opened, by id. */
  added: ReadonlyMap<string, string> = new Map();

  constructor() {
    observed(this);
  }
  connect({ company }: PlaceInCompany) {
    return [
      this.load.start(company),
      reaction(() => this.search !== '', unitAnalytics.search),
      reaction(
        () => this.filters.applied.span,
        (statuses) => unitAnalytics.filter(statuses, this.count.shown),
      ),
    ];
  }

  /** All units, without the company itself. */
  get all(): readonly UnitNode[] {
    return this.load.value?.root?.children ?? [];
  }
  get shown(): readonly UnitNode[] {
    const statuses = this.filters.applied.span as (keyof typeof dateStatusTexts)[];
    return matchingNodes(this.all, this.search, statuses, today());
  }
  get count(): { shown: number; all: number } {
    return { shown: withDescendants(this.shown).length, all: withDescendants(this.all).length };
  }

  searchFor(text: string): void {
    this.search = text;
  }
  showAll(): void {
    this.search = '';
    this.filters.clear();
    this.filters.apply();
  }

  open({ id, displayName: name, unit }: UnitNode): void {
    this.current = id;
    unitAnalytics.open(unit.workerCount ?? 0, dateStatusOf(unit), this.added.has(id));
    openDrawer('vandrel.app.company.drawers.organizations.organizationsDrawer', { id, name });
  }
  add(): void {
    const onSaved = (id: string, name: string) => this.showAdded(id, name);
    openDrawer('vandrel.app.company.drawers.organizations.organizationsAddDrawer', { onSaved });
  }

  forgetAdded(): void {
    this.added = new Map();
  }

  private showAdded(id: string, name: string) {
    this.current = id;
    // Resets the search and the filters, so that the new unit is visible.
    this.search = '';
    if (this.filters.active.length > 0) this.filters.reset();
    this.filters.apply();
    this.added = new Map([...this.added, [id, name]]);
  }
  private loadUnits(company: ClientSelectionItem) {
    unitAnalytics.load();
    return unitsOf(company).finally(unitAnalytics.loaded);
  }
}
