import { activeElement, isTextControl } from '@vandrel/zarnet/component-utils';

const LOOK_EVERY = 50;
/**
 * How many checks in a row have to find that the user isn't typing. No field has the focus while
 * the user moves to the next one. A click on a button also needs time to take effect. A busy page
 * delays the checks as well, so they are counted instead of the time.
 */
const LOOKS = 10;

/**
 * Calls `work` once no text field has had the focus for half a second, and `isBusy` was false
 * during that time. Returns a function that cancels this.
 */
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
