import { inject } from '@vandrel/framework/injector';
import { LogoutListenersService } from './logout-listeners';
import { prepareToLeavePage } from './prepare-to-leave-page';

/** Asks whoever has unsaved work; then the browser need not. Rejects when the user stays. */
export async function prepareToLeaveSilently(): Promise<void> {
  await prepareToLeavePage();
  inject(LogoutListenersService).setNavigationPromptMuting(true);
}

/** Goes to another address of ours. Rejects when the user stays with their unsaved work. */
export async function leaveTo(address: string): Promise<void> {
  // Within the page a change of address asks by itself.
  if (new URL(address, location.href).search !== location.search) await prepareToLeaveSilently();
  location.assign(address);
}
