import { broadcast } from '@vandrel/framework/eventing';
import { GlobalStateService, isAppAvailable } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { ViewId } from '../views';
import { type HrCenterEntryContext, VIEW_ASKED, type ViewAsked } from './entry';

const centers = ['HRO_ADM', 'HRO_ADMINT', 'HRO_PERF', 'HRO_EMP'] as const;

/** The HR Center is on the page, in one of its forms. */
export function isInCenter(): boolean {
  const { app } = inject(GlobalStateService).getState();
  return centers.some((id) => id === app?.id);
}

/** From a drawer or another application: the HR Center turns to that view, and is opened where it isn't on the page. */
export async function openView(view: ViewId, of?: string): Promise<void> {
  if (isInCenter()) {
    broadcast(VIEW_ASKED, { view, subjectId: of } satisfies ViewAsked);
    return;
  }
  const app = centers.find(isAppAvailable);
  const context: HrCenterEntryContext = { viewId: view, viewContext: of };
  await openAppWithTrail('hr.toDashboard', { app }, context);
}
