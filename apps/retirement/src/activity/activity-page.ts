import { observed } from '@vandrel/framework/observed';
import { firstShown, type Shown } from './period';
import type { Scope } from './plan-activity';

/** What somebody has chosen to see, for as long as the page is open. */
export class ActivityPage {
  shown = firstShown();

  constructor(readonly scope: Scope) {
    observed(this);
  }

  show(shown: Shown): void {
    this.shown = shown;
  }
}
