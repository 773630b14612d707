import { useChildTracker } from '@vandrel/quon/hooks';
import { quon } from '@vandrel/quon/quon';
import { QuonError } from '@vandrel/quon/react/error';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import type { ReactNode } from 'react';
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
export interface CheckStubsListContext extends HostContext, Pick<CheckStubsListProps, 'onCheckClick'> {
  checkListDrawerContext?: DrawerRecord;
}

/** Whose checks are shown: a drawer's own record says so in the revised form, as far as there is one. */
async function whose({ caid, workerId }: HostContext, drawer: DrawerRecord | undefined) {
  const isRevised = await isEligible(caid ?? drawer?.ssoCaid ?? '', reviseBeta);
  return isRevised && drawer ? { caid: drawer.ssoCaid, eeId: drawer.workerId } : { caid: caid ?? '', eeId: workerId };
}

/** For pages and drawers of other applications: a failure shows in place, and nobody is kept from leaving. */
function standalone<P extends object, C>(app: string, View: (props: P) => ReactNode, load: (isAdmin: boolean, context: C) => Promise<P>) {
  function Frame({ children }: { children?: ReactNode }) {
    const [, TrackerProvider] = useChildTracker({ app });
    return <TrackerProvider>{children}</TrackerProvider>;
  }
  const tracker = quon.tracker.child({ context: { component: app } });
  return withLazyloadBoundary(View, Frame, load, {
    onError: (error) => tracker.error(error),
    ErrorComponent: QuonError,
    BusyComponent: ZrtSkeletalLoader,
    onDirtyPrompt: async () => undefined,
  });
}

export const CheckDetailsStandalone = standalone<CheckDetailsProps, CheckDetailsContext>(
  'CheckDetailsStandalone',
  CheckDetails,
  async (isAdmin, context) => {
    const { checkStubId, onCheckDetailsLoaded, isHro, updatePreviewStatus } = context;
    const { caid } = await whose(context, context.checkDetailsDrawerContext);
    return { caid, isAdmin, checkStubId, onCheckDetailsLoaded, isHro, updatePreviewStatus };
  },
);

export const CheckStubsListStandalone = standalone<CheckStubsListProps, CheckStubsListContext>(
  'CheckStubsListStandalone',
  CheckStubsList,
  async (isAdmin, context) => ({
    ...(await whose(context, context.checkListDrawerContext)),
    isAdmin,
    onCheckClick: context.onCheckClick,
  }),
);
