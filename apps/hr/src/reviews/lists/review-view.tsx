import '../reviews.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { type Column, list } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { pickBy } from 'es-toolkit';
import { makeObservable, observableRef } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ComponentType, createContext, useContext } from 'react';
import { isDone, noEndDay } from '../../data/review-codes';
import type { Review, RevieweeStatus, ReviewerType } from '../../data/review-records';
import { HrHeader } from '../../stage/header';
import { type HrStage, useStage } from '../../stage/hr-stage';
import { reviewAnalytics, reviewTimings } from '../analytics/review-analytics';
import { REVIEWS_CHANGED, reviews } from '../data/reviews-service';
import { isRelativeToHireDate, wholeRange } from '../model/days';
import { editablePartsOf } from '../model/editable-parts';
import { dayIn } from '../model/local-time';
import { nameOf } from '../model/name';
import type { Key } from '../texts/en';
import { ReviewStatusText } from './cells';
import { usePeriodText } from './period-text';

class ReviewController {
  /** Counts the assessments of all reviewees, even if the list is filtered. */
  progress = { done: 0, all: 0 };
  readonly review = new Load(({ caid }: ClientSelectionItem) => reviews.read(caid, this.reviewId), {
    follows: REVIEWS_CHANGED,
  });
  readonly people = list<RevieweeStatus>()({
    key: ({ weId }) => weId,
    load: async ({ caid }) => {
      reviewTimings.beginPeople();
      const reviewees = await reviews.statuses(caid, this.reviewId);
      const { status = '', title = '' } = this.review.value ?? {};
      const isFromList = this.stage.hasWayBackTo('prPerformanceView');
      reviewTimings.endPeople(isFromList, { count: reviewees.length, status, title });
      const assessments = reviewees.flatMap((one) => one.assessments);
      this.progress = { done: assessments.filter(isDone).length, all: assessments.length };
      return reviewees;
    },
    columns: {
      name: { text: 'reviews.person', value: nameOf, search: true, sort: 'asc' },
      employeeId: { text: '', search: true, hidden: true },
    },
    extraColumns: (reviewees: readonly RevieweeStatus[]) => {
      const assessments = reviewees.flatMap((one) => one.assessments);
      const types = new Set<string | undefined>(assessments.map(({ reviewType }) => reviewType));
      return pickBy(reviewerColumns, (_, type) => types.has(type));
    },
    remember: `hr.reviewees.${this.reviewId}`,
    follows: REVIEWS_CHANGED,
  });

  constructor(
    private readonly stage: HrStage,
    readonly reviewId: string,
  ) {
    makeObservable(this, { progress: observableRef });
  }

  connect(place: Place) {
    if (place.company) void this.loadReview(place.company);
    return [...this.people.connect(place), this.review.end];
  }

  private async loadReview(company: ClientSelectionItem) {
    await this.review.clearAndLoad(company);
    this.stage.nameView(this.review.value?.title ?? '');
  }
}

const Self = ({ row }: { row: RevieweeStatus }) => <AssessmentStatusCell row={row} type="self" />;
const Manager = ({ row }: { row: RevieweeStatus }) => (
  <AssessmentStatusCell row={row} type="manager" />
);
const Peers = ({ row }: { row: RevieweeStatus }) => <AssessmentStatusCell row={row} type="peer" />;
/** The columns, one for each reviewer type that the review has. */
const reviewerColumns: Record<ReviewerType, Column<RevieweeStatus>> = {
  self: { text: 'vandrel.app.humanresources.label.self', draw: Self },
  manager: { text: 'vandrel.app.humanresources.label.manager', draw: Manager },
  peer: { text: 'vandrel.app.humanresources.label.peer', draw: Peers },
};

/**
 * True if each assessment shows its days. They are hidden in reviews relative to the hire date,
 * because the service moves them.
 */
const DaysContext = createContext(false);
const hasFixedDays = ({ schedules, status }: Review) =>
  !isRelativeToHireDate(schedules.scheduleType) && status !== 'imported';

export const ReviewView: ComponentType = observer(function ReviewView() {
  const stage = useStage();
  const text = useText<Key>();
  const controller = useController(
    () => new ReviewController(stage, stage.steps.place.subjectId ?? ''),
  );
  const { review, people, progress } = controller;
  const progressText =
    progress.all > 0 ? text('reviews.progress', progress.done, progress.all) : '';
  return (
    <>
      {!review.value && <HrHeader titleKey="reviews.all" />}
      <QelLoad
        load={review}
        header="reviews.failed"
        autoId="pr-individual-review-view-error"
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {(found) => (
          <>
            <ReviewHeader review={found} progress={progressText} />
            <DaysContext value={hasFixedDays(found)}>
              <QelList
                list={people}
                label="reviews.people"
                narrowRow={(row) => <Card row={row} />}
                empty={<QelEmptyStateMessage title="reviews.nobody" />}
                onOpen={(row) => openReviewers(found, row)}
              />
            </DaysContext>
          </>
        )}
      </QelLoad>
    </>
  );
});

const ReviewHeader = observer(function ReviewHeader({
  review,
  progress,
}: {
  review: Review;
  progress: string;
}) {
  const text = useText<Key>();
  const periodText = usePeriodText();
  const stage = useStage();
  const { reviewId, title, status, schedules, reviewPeriod } = review;
  const isImported = status === 'imported';
  // The list of reviews comes first, because users who came from it have the dashboard in their way
  // back, too.
  const from = (['prPerformanceView', 'hrMainDashBoardView'] as const).find((view) =>
    stage.hasWayBackTo(view),
  );
  const manage = () => {
    reviewAnalytics.manage(review, stage.hasWayBackTo('prClosedReviewView') ? undefined : from);
    void stage.open('prCreateNewReviewView', `${reviewId}`);
  };
  const canChange = Object.values(editablePartsOf(review)).some(Boolean);
  const { scheduleType, evaluationPeriod } = schedules;
  const period = periodText(
    isRelativeToHireDate(scheduleType)
      ? wholeRange({ period: reviewPeriod, schedules })
      : { from: dayIn(reviewPeriod.startDate), to: dayIn(reviewPeriod.endDate) },
  );
  const timeline =
    scheduleType === 'newHire' && evaluationPeriod
      ? text(
          'vandrel.app.humanresources.views.prIndividualReviewView.underReview.subheader',
          evaluationPeriod,
        )
      : period;
  return (
    <HrHeader
      titleKey={title}
      information={
        <span className="reviews-facts">
          <ReviewStatusText status={status} /> {[timeline, progress].filter(Boolean).join(' · ')}
        </span>
      }
      actions={
        isImported ? (
          <QelButton
            text="imports.manage"
            onClick={() => void stage.open('reviewImportView', `${reviewId}`)}
          />
        ) : (
          <>
            <QelButton
              kind="tertiary"
              text="reviews.copy"
              onClick={() => void stage.open('prCreateNewReviewView', `copy-${reviewId}`)}
            />
            {canChange && <QelButton text="reviews.manage" onClick={manage} />}
          </>
        )
      }
    />
  );
});

const openReviewers = (
  { caId: caid, reviewId, title, status, schedules }: Review,
  person: RevieweeStatus,
) =>
  openDrawer('vandrel.app.humanresources.drawers.prReviewersDrawer', {
    caid,
    selectedReview: {
      reviewId: person.reviewId ?? reviewId!,
      title,
      status,
      scheduleType: schedules.scheduleType,
      revieweeWeId: person.weId,
      name: nameOf(person),
    },
    launchLocation: 'hr',
  });

/** Replaces a row of the table on small screens. */
function Card({ row }: { row: RevieweeStatus }) {
  const text = useText<Key>();
  const types = (Object.keys(reviewerColumns) as ReviewerType[]).filter((type) =>
    row.assessments.some(({ reviewType }) => reviewType === type),
  );
  return (
    <div className="qel-list-main">
      <button type="button" className="qel-list-open">
        {nameOf(row)}
      </button>
      <dl className="reviews-standings">
        {types.map((type) => (
          <div key={type}>
            <dt>{text(`vandrel.app.humanresources.label.${type}`)}</dt>
            <dd>
              <AssessmentStatusCell row={row} type={type} />
            </dd>
          </div>
        ))}
      </dl>
    </div>
  );
}

function AssessmentStatusCell({ row, type }: { row: RevieweeStatus; type: ReviewerType }) {
  const text = useText<Key>();
  const dates = useDates();
  const hasDays = useContext(DaysContext);
  const assessments = row.assessments.filter(({ reviewType }) => reviewType === type);
  const [first] = assessments;
  if (!first) return '—';
  const doneCount = assessments.filter(isDone).length;
  const isUpcoming = assessments.every((one) => one.assessmentStatusId === 'upcoming');
  const day = dayIn(isUpcoming ? first.startDate : first.endDate);
  const showsDay = hasDays && doneCount < assessments.length && day && day !== noEndDay;
  const status =
    assessments.length > 1
      ? text('reviews.progress', doneCount, assessments.length)
      : codeText('reviews.assessment.', first.assessmentStatusId);
  return (
    <span className="reviews-cell">
      {status}
      {showsDay && (
        <small>{text(isUpcoming ? 'reviews.opens' : 'reviews.until', dates.day(day))}</small>
      )}
    </span>
  );
}
