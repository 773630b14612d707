import { activeElement, isTextControl } from '@vandrel/zarnet/component-utils';

const LOOK_EVERY = 50;
/**
 * On the way from one field to the next nothing has the focus for a moment, and a press on a button, which has led away from a
 * field, needs its time. Counted in looks, not in time: a busy page delays both.
 */
const LOOKS = 10;

/** Does its work once no text field has had the focus for half a second, and `isBusy` was not true either. Gives what calls it off. */
export function whenNobodyTypes(work: () => void, isBusy = () => false): () => void {
  let looks = 0;
  const timer = setInterval(() => {
    looks = isTextControl(activeElement() ?? undefined) || isBusy() ? 0 : looks + 1;
    if (looks < LOOKS) return;
    clearInterval(timer);
    work();
  }, LOOK_EVERY);
  return () => clearInterval(timer);
}
