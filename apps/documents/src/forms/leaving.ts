import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import type { DocumentsStage } from '../stage/stage';
import { type FormToTrack, formAnalytics } from './form-analytics';

interface LeaveFormOptions {
  /** The form that the user creates or edits. Missing if they fill in a form. */
  form?: FormToTrack;
  /** True if the user has pressed "Cancel". */
  isCancelled?: boolean;
}

/**
 * Leaves a form. If changes would be lost, the user is asked and may stay. `leave` and this
 * function return true if the user has left.
 */
export async function leaveForm(
  guard: string,
  leave: () => Promise<boolean>,
  { form, isCancelled = false }: LeaveFormOptions,
): Promise<boolean> {
  const isAsked = inject(FormManager).mustAsk(guard);
  if (isAsked) formAnalytics.asked(form, isCancelled);
  const hasLeft = await leave();
  if (isAsked) formAnalytics.answered(!hasLeft, form);
  return hasLeft;
}

/** Returns true if the user has left the form. */
export const toList = (stage: DocumentsStage) => async () => {
  const { place } = stage.steps;
  await stage.leave();
  return stage.steps.place !== place;
};

/**
 * For buttons that open something else in the same application. Returns true if the user has left
 * the form.
 */
export const leaveWithinStage = (guard: string, go: () => void) => () =>
  inject(FormManager)
    .dirtyPrompt(guard)
    .then(
      () => {
        go();
        return true;
      },
      () => false,
    );
