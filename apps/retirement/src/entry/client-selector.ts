import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { PaginationService } from '@vandrel/framework/paging';
import type { Place } from '@vandrel/framework/place';
import { reaction } from 'mobx';
import { plansAt } from '../shared/client';
import { retirementApps } from '../shared/codes';
import { openForCompany } from '../shared/current-selection';
import { type ClientOption, optionsOf } from './client-options';

const onPage = 10;

/** The list of companies whose plans the user can open. */
export class ClientSelector {
  readonly plans = new Load(plansAt);
  readonly pager = new PaginationService<ClientOption>(onPage);
  private collapsed: ReadonlySet<string> = new Set();
  private place: Place | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    return [
      reaction(
        () => optionsOf(this.plans.value?.plansList ?? [], this.collapsed),
        (options) => this.pager.setCollection(options),
      ),
      this.plans.start(place),
    ];
  }

  select({ plan, company }: ClientOption) {
    openForCompany(this.place!, plan, company, retirementApps.dashboard);
  }

  setIsCollapsed(planId: string, isCollapsed: boolean) {
    const others = [...this.collapsed].filter((one) => one !== planId);
    this.collapsed = new Set(isCollapsed ? [...others, planId] : others);
  }
}
