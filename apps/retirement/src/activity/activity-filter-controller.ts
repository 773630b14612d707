import { observed } from '@vandrel/framework/observed';
import { type ActivityFilter, initialActivityFilter } from './period';
import type { Scope } from './plan-activity';

/** What somebody has chosen to see, for as long as the page is open. */
export class ActivityFilterController {
  filter = initialActivityFilter();

  constructor(readonly scope: Scope) {
    observed(this);
  }

  setFilter(shown: ActivityFilter): void {
    this.filter = shown;
  }
}
