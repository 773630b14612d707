import { FormManager } from '../forms/forms';
import { GlobalStateService, stateKeys } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { ListPanelManager } from '../panels/panels';
import type { Remover } from '../remover/remover';
import { DrawerManager } from './drawer-manager';

/** What has agreed to go: it closes once the page has really been left, or stays after all. */
export interface PendingLeave {
  close(): void;
  keep(): void;
}

/**
 * Before the application, the mode or the company changes, drawers, list panel and unsaved work are asked, in this order; a
 * refusal cancels the change. Drawers and panel close when it has succeeded. The shell calls this once, at start.
 */
export function askBeforeStateChanges(): Remover {
  let leaving: PendingLeave | undefined;
  const end = (how: keyof PendingLeave) => () => {
    leaving?.[how]();
    leaving = undefined;
  };
  return inject(GlobalStateService).registerStateChangeHandler(
    stateKeys,
    {
      execute: async () => {
        leaving = await leavePage();
      },
      success: end('close'),
      failure: end('keep'),
    },
    20,
  );
}

/** The same questions where the whole page goes, as at sign-out. Rejects when the user stays. */
export async function askToLeavePage(): Promise<void> {
  const leaving = await leavePage(true);
  leaving.keep();
}

async function leavePage(isWhole = false): Promise<PendingLeave> {
  const forms = inject(FormManager);
  const endLeave = forms.startLeave(isWhole);
  const agreed: PendingLeave[] = [{ close: endLeave, keep: endLeave }];
  const end = (how: keyof PendingLeave) => () => {
    for (const one of agreed) one[how]();
  };
  try {
    agreed.push(await inject(DrawerManager).release());
    agreed.push(await inject(ListPanelManager).release());
    await forms.mayLeave();
    forms.forgetWishes();
  } catch (reason) {
    end('keep')();
    throw reason;
  }
  return { close: end('close'), keep: end('keep') };
}
