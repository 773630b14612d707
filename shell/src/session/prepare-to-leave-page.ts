import { askToLeavePage } from '@vandrel/framework/drawers';
import { isQuiet } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { StageApplicationManagerService } from '../stage/stage-application-manager';

/**
 * Asks about unsaved changes and closes the application. After that, the page must be left, and the
 * browser doesn't need to ask again. Rejects if the user stays.
 */
export async function prepareToLeavePage(): Promise<void> {
  const endLeave = inject(FormManager).startLeave();
  try {
    await askToLeavePage();
    await inject(StageApplicationManagerService).unloadAppBeforeNavigating();
  } catch (reason) {
    // Only the user's choice can prevent leaving the page, not an error.
    if (isQuiet(reason)) throw reason;
    Tracker.errors.log(reason);
  } finally {
    endLeave();
  }
}
