import { FormManager } from '../forms/forms';
import { GlobalStateService, stateKeys } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { ListPanelManager } from '../panels/panels';
import type { Remover } from '../remover/remover';
import { DrawerManager } from './drawer-manager';

/**
 * The screens that have agreed to close. Call `close` when the user has really left, or `keep` if
 * they stay after all.
 */
export interface PendingLeave {
  close(): void;
  keep(): void;
}

/**
 * Before the application, the mode or the company changes, this asks the drawers, then the list
 * panel, then the other forms with unsaved changes. If one of them refuses, the change is
 * cancelled. Drawers and panel close after the change has succeeded. The shell calls this once at
 * start.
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
        leaving = await askAll();
      },
      success: end('close'),
      failure: end('keep'),
    },
    20,
  );
}

/**
 * Asks the same questions before the user leaves the whole page, for example to sign out. Rejects
 * if the user stays.
 */
export async function askToLeavePage(): Promise<void> {
  const leaving = await askAll({ isPageLeft: true });
  leaving.keep();
}

/** Asks the drawers, the list panel and all forms. Rejects if one of them refuses. */
async function askAll({ isPageLeft = false } = {}): Promise<PendingLeave> {
  const forms = inject(FormManager);
  const endLeave = forms.startLeave({ isPageLeft });
  const agreed: PendingLeave[] = [{ close: endLeave, keep: endLeave }];
  const end = (how: keyof PendingLeave) => () => {
    for (const one of agreed) one[how]();
  };
  try {
    agreed.push(await inject(DrawerManager).release());
    agreed.push(await inject(ListPanelManager).release());
    await forms.mayLeave();
    forms.forgetPendingCalls();
  } catch (reason) {
    end('keep')();
    throw reason;
  }
  return { close: end('close'), keep: end('keep') };
}
