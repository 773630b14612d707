import { disabled } from '../component-utils/visibility';

export type CheckState = 'true' | 'false' | 'mixed';

export function checkStateOf(input: Element): CheckState {
  const stated = input.getAttribute('aria-checked');
  if (stated) return stated as CheckState;
  const { checked, indeterminate } = input as HTMLInputElement;
  if (indeterminate) return 'mixed';
  return checked ? 'true' : 'false';
}

/**
 * Returns the common state of the inputs: all checked, none checked, or mixed. Returns the fallback
 * if there are no inputs to count.
 */
export function getCheckState(
  inputs: Iterable<Element>,
  fallback?: CheckState,
  countDisabled = false,
): CheckState | undefined {
  let common: CheckState | undefined;
  for (const input of inputs) {
    if (!countDisabled && disabled(input)) continue;
    const state = checkStateOf(input);
    if (state === 'mixed' || (common && common !== state)) return 'mixed';
    common = state;
  }
  return common ?? fallback;
}

export const shouldChangeState = (
  input: Element,
  state: CheckState | undefined,
  disabledToo = false,
) => state !== undefined && state !== checkStateOf(input) && (disabledToo || !disabled(input));

/** Sets the state without firing an event. Returns whether it has changed. */
export function setCheckState(
  input: Element,
  state: CheckState | undefined,
  disabledToo = false,
): boolean {
  if (!shouldChangeState(input, state, disabledToo)) return false;
  if (input.hasAttribute('aria-checked')) input.setAttribute('aria-checked', state!);
  // A mixed check box counts as not checked, so that the next click checks everything.
  if ('checked' in input)
    Object.assign(input, { checked: state === 'true', indeterminate: state === 'mixed' });
  return true;
}
