import { GlobalStateService, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { PeerAssignment } from '../data/assessments';
import { REVIEWS_CHANGED } from '../reviews/data/reviews-service';
import type { HrCenterEntryContext } from '../stage/entry';
import { assessments, canAcknowledgeReviews } from './assessments-service';
import type { Key } from './texts/en';

const employeeView: HrCenterEntryContext = { viewId: 'prEmployeeView' };
const assignedView: HrCenterEntryContext = { deepLink: true };

const lacksPeers = ({ review, totalReviewees }: PeerAssignment) =>
  totalReviewees === undefined ||
  (review.definitions.peer?.revieweeToReviewers ?? []).length < totalReviewees;

/**
 * Shows on the employee's dashboard how many review tasks they have. In the Tasks application, it
 * is hidden if there are none.
 */
export function OwnReviewsTile() {
  const text = useText<Key>();
  const state = inject(GlobalStateService);
  const isAmongTasks = () => state.getComingState().app?.id === 'TASKS';
  const taskCount = useTile({
    async load({ caid }) {
      const [toReview, toAcknowledge, toChoose] = await Promise.all([
        assessments.assignedAssessments(caid),
        canAcknowledgeReviews() ? assessments.assessmentsToAcknowledge(caid) : [],
        assessments.peerAssignments(caid),
      ]);
      return toReview.length + toAcknowledge.length + toChoose.filter(lacksPeers).length;
    },
    hasTasks: (count) => count > 0 || !isAmongTasks(),
    follows: REVIEWS_CHANGED,
  });
  if (taskCount === undefined) return null;
  const open = () => {
    if (isAmongTasks()) openApp('HRO_ADM', assignedView);
    else openAppWithTrail('hr.toDashboard', { app: 'HRO_EMP' }, employeeView);
  };
  const description = () => {
    if (taskCount === 0) return text('assessments.waiting.none');
    return taskCount === 1
      ? text('assessments.waiting.one')
      : text('assessments.waiting', taskCount);
  };
  return (
    <QelCard
      header="assessments.employee"
      description={description()}
      actions={<QelButton kind="tertiary" text="assessments.employee.open" onClick={open} />}
    />
  );
}
