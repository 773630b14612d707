import { inject } from '@vandrel/framework/injector';
import { leavePage } from './leave-page';
import { LogoutListenersService } from './logout-listeners';

/** Goes to another address of ours. Rejects when the user stays with their unsaved work. */
export async function leaveTo(address: string): Promise<void> {
  // Within the page a change of address asks by itself.
  if (new URL(address, location.href).search !== location.search) {
    await leavePage();
    inject(LogoutListenersService).setNavigationPromptMuting(true);
  }
  location.assign(address);
}
