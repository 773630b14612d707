import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { reaction } from 'mobx';

/** What was changed back is no work to lose, though somebody has been in the form. */
export function keepPristine(form: string, isUnchanged: () => boolean): () => void {
  const forms = inject(FormManager);
  const isMarked = () => isUnchanged() && forms.isDirty(form);
  return reaction(isMarked, (marked) => marked && forms.setPristine(form), { fireImmediately: true });
}
