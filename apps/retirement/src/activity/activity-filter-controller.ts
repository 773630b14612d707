import { observed } from '@vandrel/framework/observed';
import { type ActivityFilter, initialActivityFilter } from './period';
import type { Scope } from './plan-activity';

/** The user's filter. It is kept until the page is closed. */
export class ActivityFilterController {
  filter = initialActivityFilter();

  constructor(readonly scope: Scope) {
    observed(this);
  }

  setFilter(filter: ActivityFilter): void {
    this.filter = filter;
  }
}
