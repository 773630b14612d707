import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import type { DocumentsStage } from '../stage/stage';
import { formReports, type Making } from './reports';

/** Whoever would lose something is asked, and may stay. `leave` answers whether they have gone, as this does. */
export async function leaveForm(guard: string, leave: () => Promise<boolean>, form?: Making, isCancelled = false): Promise<boolean> {
  const isAsked = inject(FormManager).mustAsk(guard);
  if (isAsked) formReports.asked(form, isCancelled);
  const hasLeft = await leave();
  if (isAsked) formReports.answered(!hasLeft, form);
  return hasLeft;
}

export const toList = (stage: DocumentsStage) => async () => {
  const { place } = stage.steps;
  await stage.leave();
  return stage.steps.place !== place;
};

/** To something else on the same stage. */
export const within = (guard: string, go: () => void) => () =>
  inject(FormManager)
    .dirtyPrompt(guard)
    .then(
      () => {
        go();
        return true;
      },
      () => false,
    );
