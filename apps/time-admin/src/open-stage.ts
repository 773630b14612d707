import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import type { TimeAdminContext } from './stage/stage-controller';
import type { TabId } from './stage/tabs';
import type { StatusId } from './status-board/codes';

/** Time administration, as the firm's staff and everybody else have it. */
function openApplication(context?: TimeAdminContext): void {
  const app = inject(RuntimeConfigService).isInternalUser() ? 'TAA_ADMIN_INTERNAL' : 'TAA_ADMIN';
  // Staying with unsaved work is an answer; any other failure is the page's to show.
  inject(GlobalStateService)
    .setState({ app }, context)
    .catch(() => undefined);
}

export const openStage = (): void => openApplication();
export const openTab = (activeTab: TabId): void => openApplication({ activeTab, useNewExperience: true });
/** Once something was done there for many people: `type` is what, by the service's name for it. */
export const openAfterBatch = (activeTab: TabId, batchActionType: string): void =>
  openApplication({ activeTab, useNewExperience: true, isBatchActionProcessed: true, batchActionType });
/** With those people alone who are there, or with all. */
export const openBoard = (status?: StatusId): void =>
  openApplication({ activeTab: 'STATUS_BOARD', useNewExperience: true, ...(status && { status }) });
