import { disabled } from '../component-utils/visibility';

export type CheckState = 'true' | 'false' | 'mixed';

export function checkStateOf(input: Element): CheckState {
  const stated = input.getAttribute('aria-checked');
  if (stated) return stated as CheckState;
  const { checked, indeterminate } = input as HTMLInputElement;
  return indeterminate ? 'mixed' : checked ? 'true' : 'false';
}

/** What the inputs have in common: all ticked, none, or mixed; the fallback when there is none that counts. */
export function getCheckState(inputs: Iterable<Element>, fallback?: CheckState, countDisabled = false): CheckState | undefined {
  let common: CheckState | undefined;
  for (const input of inputs) {
    if (!countDisabled && disabled(input)) continue;
    const state = checkStateOf(input);
    if (state === 'mixed' || (common && common !== state)) return 'mixed';
    common = state;
  }
  return common ?? fallback;
}

export const shouldChangeState = (input: Element, state: CheckState | undefined, disabledToo = false) =>
  state !== undefined && state !== checkStateOf(input) && (disabledToo || !disabled(input));

/** Shows the state without an event; tells whether that changed anything. */
export function setCheckState(input: Element, state: CheckState | undefined, disabledToo = false): boolean {
  if (!shouldChangeState(input, state, disabledToo)) return false;
  if (input.hasAttribute('aria-checked')) input.setAttribute('aria-checked', state!);
  // A mixed box is not ticked, so that the next press ticks everything.
  if ('checked' in input) Object.assign(input, { checked: state === 'true', indeterminate: state === 'mixed' });
  return true;
}
