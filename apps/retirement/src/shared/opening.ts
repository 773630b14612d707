import { trustedContext } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { keep, kept } from '@vandrel/framework/way-back';
import { isEqual } from 'es-toolkit';
import { onReturn } from './returning';

/**
 * What a page was opened with, also for whoever comes back to it. Until it is open, `entry` is undefined.
 *
 *     const { entry } = useController(() => new Opening<LoanContext>('retirement.loan'));
 */
export class Opening<Context extends object> {
  entry: Partial<Context> | undefined = undefined;

  constructor(private readonly name: string) {
    observed(this);
  }

  connect(place: Place) {
    return [
      inject(SubappManager).registerSubapp(this, { id: place.id, load: async (_change, context) => this.open(place, context) }),
      onReturn<Context>(this.name, place, this.comeBack),
    ];
  }

  private comeBack(entry: Context) {
    if (!isEqual(entry, this.entry)) this.entry = entry;
  }
  private open(place: Place, context: unknown) {
    // A link could fill in what somebody then sends, such as an amount.
    const entry = trustedContext<Context>(context);
    if (entry) keep(this.name, place, entry);
    this.entry = entry ?? kept<Context>(this.name, place) ?? {};
  }
}
