import { openTimeAdmin, type TabId } from '@vandrel/time/admin-stage';
import type { TimeAdminContext } from './stage/stage-controller';
import type { StatusId } from './status-board/codes';

const open = (context: TimeAdminContext): void =>
  openTimeAdmin({ useNewExperience: true, ...context });

export const openStage = (): void => openTimeAdmin();
/**
 * Returns to time administration after a change for many employees. `batchActionType` is the
 * service's name for that change.
 */
export const openAfterBatch = (activeTab: TabId, batchActionType: string): void =>
  open({ activeTab, isBatchActionProcessed: true, batchActionType });
/** Opens the status board. With a status, it shows only the employees who have it. */
export const openBoard = (status?: StatusId): void =>
  open({ activeTab: 'STATUS_BOARD', ...(status && { status }) });
