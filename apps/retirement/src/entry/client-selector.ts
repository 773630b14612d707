import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { PaginationService } from '@vandrel/framework/paging';
import type { Place } from '@vandrel/framework/place';
import { reaction } from 'mobx';
import { loadPlans } from '../shared/client';
import { retirementApps } from '../shared/codes';
import { openForCompany } from '../shared/current-selection';
import { type ClientOption, optionsOf } from './client-options';

const rowsPerPage = 10;

/** The list of companies whose plans the user can open. */
export class ClientSelector {
  readonly plans = new Load(loadPlans);
  readonly pager = new PaginationService<ClientOption>(rowsPerPage);
  private collapsedPlanIds: ReadonlySet<string> = new Set();
  private place: Place | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    return [
      reaction(
        () => optionsOf(this.plans.value?.plansList ?? [], this.collapsedPlanIds),
        (options) => this.pager.setCollection(options),
      ),
      this.plans.start(place),
    ];
  }

  select({ plan, company }: ClientOption) {
    openForCompany(this.place!, plan, company, retirementApps.dashboard);
  }

  /** Hides or shows the child companies of a plan. */
  setIsCollapsed(planId: string, isCollapsed: boolean) {
    const others = [...this.collapsedPlanIds].filter((id) => id !== planId);
    this.collapsedPlanIds = new Set(isCollapsed ? [...others, planId] : others);
  }
}
