import { askToLeavePage } from '@vandrel/framework/drawers';
import { isQuiet } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { StageApplicationManagerService } from '../stage/stage-application-manager';

/**
 * Asks whoever has unsaved work, and ends the application: from then on the page has to go. Rejects when the user stays. The
 * browser need not ask them again.
 */
export async function prepareToLeavePage(): Promise<void> {
  const endLeave = inject(FormManager).startLeave();
  try {
    await askToLeavePage();
    await inject(StageApplicationManagerService).unloadAppBeforeNavigating();
  } catch (reason) {
    // Only people keep others here, not what is broken.
    if (isQuiet(reason)) throw reason;
    Tracker.errors.log(reason);
  } finally {
    endLeave();
  }
}
