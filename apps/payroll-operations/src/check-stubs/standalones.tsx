import { standaloneComponent } from '@vandrel/quon/view/standalone-component';
import { isEligible } from '../shared/beta';
import { CheckDetails, type CheckDetailsProps } from './check-details';
import { reviseBeta } from './check-stub-service';
import { CheckStubsList, type CheckStubsListProps } from './check-stubs-list';

interface DrawerRecord {
  ssoCaid: string;
  workerId: string;
}
interface HostContext {
  caid?: string;
  workerId?: string;
}
export interface CheckDetailsContext
  extends HostContext,
    Pick<CheckDetailsProps, 'onCheckDetailsLoaded' | 'isHro' | 'updatePreviewStatus'> {
  checkStubId: string;
  checkDetailsDrawerContext?: DrawerRecord;
}
export interface CheckStubsListContext
  extends HostContext,
    Pick<CheckStubsListProps, 'onCheckClick'> {
  checkListDrawerContext?: DrawerRecord;
}

/**
 * Returns whose checks are shown. In the revised version, the drawer's own record decides, if there
 * is one.
 */
async function loadShownEmployee(
  { caid, workerId }: HostContext,
  drawer: DrawerRecord | undefined,
) {
  const isRevised = await isEligible(caid ?? drawer?.ssoCaid ?? '', reviseBeta);
  if (isRevised && drawer) return { caid: drawer.ssoCaid, eeId: drawer.workerId };
  return { caid: caid ?? '', eeId: workerId };
}

export const CheckDetailsStandalone = standaloneComponent(
  'CheckDetailsStandalone',
  CheckDetails,
  async (isAdmin: boolean, context: CheckDetailsContext) => {
    const { checkStubId, onCheckDetailsLoaded, isHro, updatePreviewStatus } = context;
    const { caid } = await loadShownEmployee(context, context.checkDetailsDrawerContext);
    return { caid, isAdmin, checkStubId, onCheckDetailsLoaded, isHro, updatePreviewStatus };
  },
  { trackedAs: 'app' },
);

export const CheckStubsListStandalone = standaloneComponent(
  'CheckStubsListStandalone',
  CheckStubsList,
  async (isAdmin: boolean, context: CheckStubsListContext) => {
    const { caid, eeId } = await loadShownEmployee(context, context.checkListDrawerContext);
    return { caid, eeId, isAdmin, onCheckClick: context.onCheckClick };
  },
  { trackedAs: 'app' },
);
