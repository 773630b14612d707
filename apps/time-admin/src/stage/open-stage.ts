import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';

/** Time administration, as the firm's staff and everybody else have it. */
function openApplication(context?: object): void {
  const app = inject(RuntimeConfigService).isInternalUser() ? 'TAA_ADMIN_INTERNAL' : 'TAA_ADMIN';
  // Staying with unsaved work is an answer; any other failure is the page's to show.
  inject(GlobalStateService)
    .setState({ app }, context)
    .catch(() => undefined);
}

export const openStage = (): void => openApplication();
export const openBoard = (): void => openApplication({ activeTab: 'STATUS_BOARD', useNewExperience: true });
