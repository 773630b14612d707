import { broadcast } from '@vandrel/framework/eventing';
import { GlobalStateService, isAppAvailable } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { ViewId } from '../views';
import { type HrCenterEntryContext, VIEW_ASKED, type ViewAsked } from './entry';

const centers = ['HRO_ADM', 'HRO_ADMINT', 'HRO_PERF', 'HRO_EMP'] as const;

/** True if the HR Center is open, as any of its applications. */
export function isInCenter(): boolean {
  const { app } = inject(GlobalStateService).getState();
  return centers.some((id) => id === app?.id);
}

/**
 * Opens a view of the HR Center from a drawer or another application. Opens the HR Center first if
 * needed.
 */
export async function openView(view: ViewId, subjectId?: string): Promise<void> {
  if (isInCenter()) {
    broadcast(VIEW_ASKED, { view, subjectId } satisfies ViewAsked);
    return;
  }
  const app = centers.find(isAppAvailable);
  const context: HrCenterEntryContext = { viewId: view, viewContext: subjectId };
  await openAppWithTrail('hr.toDashboard', { app }, context);
}
