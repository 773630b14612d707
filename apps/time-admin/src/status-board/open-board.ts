import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';

/** For whoever has not come from there. */
export function openBoard(): void {
  const app = inject(RuntimeConfigService).isInternalUser() ? 'TAA_ADMIN_INTERNAL' : 'TAA_ADMIN';
  // Whoever stays with unsaved work has answered; any other failure is the page's to show.
  inject(GlobalStateService)
    .setState({ app }, { activeTab: 'STATUS_BOARD', useNewExperience: true })
    .catch(() => undefined);
}
