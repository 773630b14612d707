import { openTimeAdmin, type TabId } from '@vandrel/time/admin-stage';
import type { TimeAdminContext } from './stage/stage-controller';
import type { StatusId } from './status-board/codes';

const open = (context: TimeAdminContext): void => openTimeAdmin({ useNewExperience: true, ...context });

export const openStage = (): void => openTimeAdmin();
/** Once something was done there for many people: `type` is what, by the service's name for it. */
export const openAfterBatch = (activeTab: TabId, batchActionType: string): void =>
  open({ activeTab, isBatchActionProcessed: true, batchActionType });
/** With those people alone who are there, or with all. */
export const openBoard = (status?: StatusId): void => open({ activeTab: 'STATUS_BOARD', ...(status && { status }) });
