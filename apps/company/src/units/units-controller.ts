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
  currentUnitId: string | undefined = undefined;
  readonly filters = new Filters({
    span: optionsFilter(dateStatusTexts, ['current', 'coming'], 'company.charge.span'),
  });
  readonly load = new Load((company: ClientSelectionItem) => this.loadUnits(company), {
    follows: UNITS_CHANGED,
  });
  /** The names of the units that were added since the tab was opened, by id. */
  addedUnitNames: ReadonlyMap<string, string> = new Map();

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
  get allNodes(): readonly UnitNode[] {
    return this.load.value?.root?.children ?? [];
  }
  get visibleNodes(): readonly UnitNode[] {
    const statuses = this.filters.applied.span as (keyof typeof dateStatusTexts)[];
    return matchingNodes(this.allNodes, this.search, statuses, today());
  }
  get count(): { shown: number; all: number } {
    return {
      shown: withDescendants(this.visibleNodes).length,
      all: withDescendants(this.allNodes).length,
    };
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
    this.currentUnitId = id;
    unitAnalytics.open(unit.workerCount ?? 0, dateStatusOf(unit), this.addedUnitNames.has(id));
    openDrawer('vandrel.app.company.drawers.organizations.organizationsDrawer', { id, name });
  }
  add(): void {
    const onSaved = (id: string, name: string) => this.showAdded(id, name);
    openDrawer('vandrel.app.company.drawers.organizations.organizationsAddDrawer', { onSaved });
  }

  forgetAdded(): void {
    this.addedUnitNames = new Map();
  }

  private showAdded(id: string, name: string) {
    this.currentUnitId = id;
    // Resets the search and the filters, so that the new unit is visible.
    this.search = '';
    if (this.filters.active.length > 0) this.filters.reset();
    this.filters.apply();
    this.addedUnitNames = new Map([...this.addedUnitNames, [id, name]]);
  }
  private loadUnits(company: ClientSelectionItem) {
    unitAnalytics.load();
    return unitsOf(company).finally(unitAnalytics.loaded);
  }
}
