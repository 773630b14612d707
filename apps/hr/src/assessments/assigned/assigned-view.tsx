import '../../reviews/reviews.css';
import '../assessments.css';
import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import type { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type {
  AssessmentToAcknowledge,
  AssignedAssessment,
  PeerAssignment,
} from '../../data/assessments';
import { nameOf } from '../../reviews/model/name';
import { useStage } from '../../stage/hr-stage';
import { assessmentAnalytics, peerAnalytics } from '../analytics';
import { acknowledgmentDeadline, alertColor, deadlineOf } from '../due';
import { DueNote } from '../due-note';
import type { Key } from '../texts/en';
import { AssignedWorkController } from './assigned-work-controller';

const textPrefix = 'vandrel.app.humanresources';
const drawers = `${textPrefix}.drawers` as const;

/** What the user has to do in reviews, for users who also see the company's reviews. */
export const AssignedToMe = () => <AssignedWork isEmployee={false} />;

export const AssignedWork = observer(function AssignedWork({
  isEmployee,
}: {
  isEmployee: boolean;
}) {
  const controller = useController(() => new AssignedWorkController(isEmployee));
  const { assignedAssessments, peerAssignments, assessmentsToAcknowledge } = controller;
  /** A failed list is shown, too, because it has a button to retry. */
  const isShown = ({ state, value }: Load<readonly unknown[], any>) =>
    state === 'failed' || (value?.length ?? 0) > 0;
  const hasMore = isShown(peerAssignments) || isShown(assessmentsToAcknowledge);
  return (
    <div className="assessments-assigned" data-double={hasMore || undefined}>
      <TaskCard load={assignedAssessments} header="assessments.toReview" errorId="to-review-error">
        {(found) =>
          found.length > 0 ? (
            <QelCardList>
              {found.map((one) => (
                <AssignedAssessmentRow key={one.assessmentId} one={one} />
              ))}
            </QelCardList>
          ) : (
            <QelEmptyStateMessage
              icon="check"
              title="assessments.toReview.none"
              description="assessments.toReview.none.text"
            />
          )
        }
      </TaskCard>
      {hasMore && (
        <div className="assessments-more">
          {isShown(assessmentsToAcknowledge) && (
            <TaskCard
              load={assessmentsToAcknowledge}
              header="assessments.toAcknowledge"
              errorId="assessments-to-be-acknowledged-error"
            >
              {(found) => (
                <QelCardList>
                  {found.map((one) => (
                    <AcknowledgmentRow
                      key={one.assessment.assessmentId}
                      one={one}
                      count={found.length}
                      isEmployee={isEmployee}
                    />
                  ))}
                </QelCardList>
              )}
            </TaskCard>
          )}
          {isShown(peerAssignments) && (
            <TaskCard
              load={peerAssignments}
              header="assessments.toChoose"
              errorId="assign-peer-reviews-error"
            >
              {(found) => (
                <QelCardList>
                  {found.map((one) => (
                    <PeerAssignmentRow
                      key={one.review.reviewId}
                      one={one}
                      isEmployee={isEmployee}
                    />
                  ))}
                </QelCardList>
              )}
            </TaskCard>
          )}
        </div>
      )}
    </div>
  );
});

interface TaskCardProps<T> {
  load: Load<readonly T[], any>;
  header: Key;
  errorId: string;
  children(found: readonly T[]): ReactNode;
}

function TaskCard<T>({ load, header, errorId, children }: TaskCardProps<T>) {
  return (
    <QelCard header={header}>
      <QelLoad load={load} autoId={errorId}>
        {children}
      </QelLoad>
    </QelCard>
  );
}

function AssignedAssessmentRow({ one }: { one: AssignedAssessment }) {
  const text = useText<Key>();
  const stage = useStage();
  const { assessmentId, reviewTitle, reviewType, reviewee, status } = one;
  const { firstName, lastName, photoId } = reviewee;
  const linkText = status === 'notStarted' ? 'getStarted' : 'continue';
  return (
    <QelRow onOpen={() => void stage.open('prAssessmentQuestionsView', `${assessmentId}`)}>
      <QelAvatar imageId={photoId} initials={initials(firstName, lastName)} />
      <span className="zrt-lines">
        {reviewType === 'self' ? text('assessments.yourself') : nameOf(reviewee)}
        <small>{reviewTitle}</small>
        <DueNote deadline={deadlineOf(one)} />
      </span>
      <span className="assessments-link">
        {text(`${textPrefix}.views.prEmployeeView.mobile.${linkText}.link`)}
      </span>
    </QelRow>
  );
}

function AcknowledgmentRow({
  one,
  count,
  isEmployee,
}: {
  one: AssessmentToAcknowledge;
  count: number;
  isEmployee: boolean;
}) {
  const company = useCompany();
  const { reviewTitle = '', assessment } = one;
  const deadline = acknowledgmentDeadline(one);
  const open = () => {
    const view = isEmployee ? '' : ': Assigned to Me';
    assessmentAnalytics.openToAcknowledge(view, reviewTitle, count, alertColor(deadline));
    openDrawer(`${drawers}.prAssessmentDrawer`, {
      caid: company.caid,
      assessmentType: 'manager',
      title: reviewTitle,
      ...assessment,
    });
  };
  return (
    <QelRow onOpen={open}>
      <span className="zrt-lines">
        {reviewTitle}
        <DueNote deadline={deadline} isAcknowledgment />
      </span>
      <QelIcon name="arrow-line-right" />
    </QelRow>
  );
}

function PeerAssignmentRow({ one, isEmployee }: { one: PeerAssignment; isEmployee: boolean }) {
  const text = useText<Key>();
  const company = useCompany();
  const { review, totalReviewees } = one;
  const revieweesWithPeers = review.definitions.peer?.revieweeToReviewers ?? [];
  const open = () => {
    peerAnalytics.open(one, isEmployee);
    openDrawer(`${drawers}.prAssignReviewerDrawer`, {
      caid: company.caid,
      peerReview: one,
      isEmployee,
    });
  };
  return (
    <QelRow onOpen={open}>
      <span className="zrt-lines">
        {review.title}
        {totalReviewees !== undefined && (
          <small>{text('assessments.chosenFor', revieweesWithPeers.length, totalReviewees)}</small>
        )}
      </span>
      <QelIcon name="arrow-line-right" />
    </QelRow>
  );
}
