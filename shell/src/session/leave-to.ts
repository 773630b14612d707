import { inject } from '@vandrel/framework/injector';
import { LogoutListenersService } from './logout-listeners';
import { prepareToLeavePage } from './prepare-to-leave-page';

/**
 * Asks whether to leave unsaved changes, so that the browser doesn't ask a second time. Rejects if
 * the user stays.
 */
export async function prepareToLeaveSilently(): Promise<void> {
  await prepareToLeavePage();
  inject(LogoutListenersService).setNavigationPromptMuting(true);
}

/** Opens another URL of the portal. Rejects if the user stays with unsaved changes. */
export async function leaveTo(address: string): Promise<void> {
  // If only the hash changes, the page isn't reloaded and asks by itself.
  const isReloading = new URL(address, location.href).search !== location.search;
  if (isReloading) await prepareToLeaveSilently();
  location.assign(address);
}
