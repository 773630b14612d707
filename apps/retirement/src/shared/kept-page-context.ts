import { trustedContext } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { isEqual } from 'es-toolkit';
import { onReturn } from './returning';

/**
 * Keeps the context that a page was opened with, also for users who come back to it. `pageContext`
 * is undefined until the page is open.
 *
 *     const { pageContext } = useController(() => new KeptPageContext<LoanPageContext>('retirement.loan'));
 */
export class KeptPageContext<Context extends object> {
  pageContext: Partial<Context> | undefined = undefined;

  constructor(private readonly name: string) {
    observed(this);
  }

  connect(place: Place) {
    return [
      inject(SubappManager).registerSubapp(this, {
        id: place.id,
        load: async (_change, context) => this.open(place, context),
      }),
      onReturn<Context>(this.name, place, this.comeBack),
    ];
  }

  private comeBack(stored: Context) {
    if (!isEqual(stored, this.pageContext)) this.pageContext = stored;
  }
  private open(place: Place, context: unknown) {
    // A context from an external link is ignored. It could fill in values that the user then sends,
    // such as an amount.
    const opened = trustedContext<Context>(context);
    if (opened) keepScreenState(this.name, place, opened);
    this.pageContext = opened ?? keptScreenState<Context>(this.name, place) ?? {};
  }
}
