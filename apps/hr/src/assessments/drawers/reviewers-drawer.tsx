import '../../reviews/reviews.css';
import '../assessments.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { codeText, useText } from '@vandrel/framework/locale';
import { uniq } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { RevieweeAssessment } from '../../data/assessments';
import { isDone, noEndDay, reviewStatuses } from '../../data/review-codes';
import { dueStatusOfDay } from '../../reviews/model/days';
import { dayIn } from '../../reviews/model/local-time';
import { nameOf } from '../../reviews/model/name';
import type { Key as ReviewKey } from '../../reviews/texts/en';
import { assessmentAnalytics } from '../analytics';
import { canAcknowledgeReviews } from '../assessments-service';
import type { Key } from '../texts/en';
import { ReviewersController } from './reviewers-controller';

/** Shows who reviews an employee, and what they have written. */
export const ReviewersDrawer = observer(function ReviewersDrawer() {
  const controller = useController(() => new ReviewersController());
  const { drawer, assessments, candidates, messageArea } = controller;
  const { title, name } = drawer.context?.selectedReview ?? {};
  const typesOf = (all: readonly RevieweeAssessment[]) =>
    uniq(all.map(({ reviewType }) => reviewType));
  return (
    <DrawerFrame title={name ?? title} subtitle={name && title}>
      <div className="assessments-read">
        <QelMessages id={messageArea} />
        {candidates.state === 'failed' && (
          <QelLoad
            load={candidates}
            header="assessments.candidatesFailed"
            autoId="pr-reviewers-drawer-error"
          >
            {() => null}
          </QelLoad>
        )}
        <QelLoad load={assessments} header="assessments.failed">
          {(all) =>
            all.length > 0 ? (
              typesOf(all).map((type) => (
                <QelCard
                  key={type ?? ''}
                  header={type && (`assessments.reviewers.${type}` satisfies Key)}
                >
                  <QelCardList>
                    {all
                      .filter(({ reviewType }) => reviewType === type)
                      .map((one, index) => (
                        <Reviewer
                          key={one.assessmentId ?? `new ${index}`}
                          controller={controller}
                          assessment={one}
                        />
                      ))}
                  </QelCardList>
                </QelCard>
              ))
            ) : (
              <QelEmptyStateMessage title="assessments.reviewers.none" />
            )
          }
        </QelLoad>
      </div>
    </DrawerFrame>
  );
});

const Reviewer = observer(function Reviewer({
  controller,
  assessment,
}: {
  controller: ReviewersController;
  assessment: RevieweeAssessment;
}) {
  const text = useText<Key | ReviewKey>();
  const dates = useDates();
  const { drawer, reassigning } = controller;
  const { reviewer, reviewType, assessmentStatusId, assessmentId, endDate } = assessment;
  const context = drawer.context!;
  const lastDay = dayIn(endDate);
  const isOpen = !isDone(assessment);
  const due =
    isOpen && assessmentStatusId !== 'upcoming' && lastDay ? dueStatusOfDay(lastDay) : undefined;
  const isUnread = assessment.needsAcknowledgment && canAcknowledgeReviews();
  const unreadSince = isUnread && lastDay ? dueStatusOfDay(lastDay) : undefined;
  const read = () => {
    const { reviewId, title, revieweeWeId, isHroReview } = context.selectedReview;
    assessmentAnalytics.openReview(
      assessment,
      controller.assessments.value!,
      context.selectedReview,
      text('assessments.read'),
    );
    void drawer.open('vandrel.app.humanresources.drawers.prAssessmentDrawer', {
      caid: context.caid,
      reviewId,
      title,
      revieweeWeid: revieweeWeId,
      isHroReview,
      isPeer: reviewType === 'peer',
      assessmentId: assessmentId!,
      assessmentType: reviewType,
      endDate,
      launchLocation: context.launchLocation,
    });
  };
  const reviewerName = reviewer
    ? standardFormatName(reviewer.firstName, reviewer.lastName)
    : text('assessments.nobody');
  const candidates = controller.candidatesFor(assessment);
  const fillInText = assessmentStatusId === 'inProgress' ? 'continue' : 'getStarted';
  // Nobody can complete assessments after the end of the review.
  const isOver = context.selectedReview.status === reviewStatuses.incomplete;
  const canReassign =
    reviewType === 'manager' &&
    isOpen &&
    !isOver &&
    assessmentId !== undefined &&
    candidates.length > 0;
  return (
    <li>
      <span className="zrt-lines">
        {reviewerName}
        <small>{codeText('reviews.assessment.', assessmentStatusId)}</small>
        {isOpen && lastDay && lastDay !== noEndDay && (
          <small
            className={due && due !== 'overdue' ? 'reviews-deadline' : undefined}
            data-imminent={due === 'today' || due === 'tomorrow' || undefined}
          >
            {text('assessments.due', dates.day(lastDay))}
          </small>
        )}
        {isUnread && (
          <small
            className={unreadSince && 'reviews-deadline'}
            data-imminent={(unreadSince && unreadSince !== 'week') || undefined}
          >
            {text('assessments.notAcknowledged')}
          </small>
        )}
      </span>
      {isDone(assessment) && assessmentId !== undefined && (
        <QelButton kind="tertiary" size="small" text="assessments.read" onClick={read} />
      )}
      {controller.waitsForUser(assessment) && !isOver && (
        <QelButton
          size="small"
          text={`vandrel.app.humanresources.views.prEmployeeView.mobile.${fillInText}.link`}
          onClick={() => void controller.fillIn(assessment)}
        />
      )}
      {canReassign && (
        <QelOptionSelector
          header="assessments.handOn.to"
          options={candidates.map((candidate, index) => ({
            id: index,
            displayName: nameOf(candidate),
            secondaryText: candidate.employeeId,
          }))}
          value={[]}
          launcher={
            <QelButton
              kind="tertiary"
              size="small"
              text="assessments.handOn"
              loading={reassigning.isRunningFor(assessment)}
              waiting={reassigning.isRunning}
            />
          }
          onApply={([chosen]) =>
            chosen && void reassigning.run(assessment, candidates[Number(chosen.id)]!)
          }
        />
      )}
    </li>
  );
});
