import type { DayRange } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { noEndDay } from '../../data/review-codes';
import type { ReviewerType } from '../../data/review-records';
import { usePeriodText } from '../lists/period-text';
import { daysOf, nextOccurrenceDay, recurs } from '../model/days';
import { dayIn } from '../model/local-time';
import { asksForScore, isWeighted, questionsIn, requiredAnswerCounts } from '../model/scoring';
import type { Key } from '../texts/en';
import type { ReviewStepId } from './steps';
import { useDraft, useReviewWizard } from './wizard';

const textPrefix = 'vandrel.app.humanresources';
const view = `${textPrefix}.views.performanceCreateNewReviewView.performanceReviewSummaryView`;

export const SummaryStep = observer(function SummaryStep() {
  const text = useText<Key>();
  const wizard = useReviewWizard();
  const { chosenReviewerTypes } = wizard.draft!;
  const saveText = text(wizard.isStored ? 'reviews.save' : 'reviews.activate');
  return (
    <div className="reviews-summary" data-vndlautoid={view}>
      <Details />
      <Timeline />
      {(['self', 'peer', 'manager'] as const)
        .filter((type) => chosenReviewerTypes.includes(type))
        .map((type) => (
          <Questionnaire key={type} type={type} />
        ))}
      <StepFoot
        work={() => wizard.save(saveText)}
        onDone={(saved) => wizard.leave(saved)}
        text={saveText}
      />
    </div>
  );
});

function EditStepButton({ step, name }: { step: ReviewStepId; name: Key }) {
  const text = useText<Key>();
  const { steps } = useReviewWizard();
  return (
    <QelButton
      kind="tertiary"
      size="small"
      text="reviews.change"
      disabled={steps.isBusy}
      onClick={() => void steps.show(step)}
    >
      <span className="sr-only">{text(name)}</span>
    </QelButton>
  );
}

const Details = observer(function Details() {
  const text = useText<Key>();
  const dates = useDates();
  const periodText = usePeriodText();
  const draft = useDraft();
  const { review, chosenReviewerTypes, scheduleKind } = draft;
  const { title, description, reviewPeriod, reviewees, definitions } = review;
  const { manager } = definitions;
  const firstDay = dayIn(reviewPeriod.startDate);
  const lastDay = dayIn(reviewPeriod.endDate);
  const periodFact = () =>
    scheduleKind === 'newhire'
      ? text(
          `${textPrefix}.views.prIndividualReviewView.underReview.subheader`,
          draft.evaluationDays,
        )
      : periodText({ from: firstDay, to: lastDay });
  const revieweesFact = () => {
    if (scheduleKind === 'newhire')
      return text(
        lastDay === noEndDay ? 'reviews.whom.newHires' : 'reviews.whom.newHiresUntil',
        dates.day(firstDay),
        dates.day(lastDay),
      );
    if (reviewees.isAllEmployees) return text('reviews.reviewees.all');
    const positionCount = reviewees.positionEntIds.length;
    const employeeCount = reviewees.WEIds.length;
    const employeesWord = text(
      employeeCount === 1 ? `${textPrefix}.Employee` : `${textPrefix}.Employees`,
    );
    const employeesText = employeeCount > 0 ? `${employeeCount} ${employeesWord}` : '';
    if (positionCount === 0) return employeesText;
    const positionsText = text(
      positionCount === 1 ? 'reviews.whom.position' : 'reviews.whom.positions',
      positionCount,
    );
    const chosen = [positionsText, employeesText].filter(Boolean).join(', ');
    return text('reviews.whom.together', chosen, draft.reviewedCount);
  };
  const visibilityFact = () => {
    if (!manager) return undefined;
    const day = dayIn(manager.effectiveVisibilityDate);
    return day ? text('reviews.visibility.on', dates.day(day)) : text('reviews.visibility.done');
  };
  const acknowledgmentFact = () => {
    if (!manager) return undefined;
    const days = manager.acknowledgmentPeriodValue;
    if (!days) return text('reviews.acknowledge.not');
    const daysText = text(days === 1 ? 'reviews.days.one' : 'reviews.days.several', days);
    return text('reviews.acknowledge.within', daysText);
  };
  return (
    <QelCard
      header={title}
      description={description}
      headerActions={<EditStepButton step="details" name="reviews.step.details" />}
    >
      <Facts>
        <Fact label="reviews.period">{periodFact()}</Fact>
        <Fact label="reviews.reviewees">{revieweesFact()}</Fact>
        <Fact label="reviews.reviewers">
          {chosenReviewerTypes.map((type) => text(`${textPrefix}.label.${type}`)).join(', ')}
        </Fact>
        <Fact label="reviews.visibility">{visibilityFact()}</Fact>
        <Fact label="reviews.acknowledgment">{acknowledgmentFact()}</Fact>
      </Facts>
    </QelCard>
  );
});

const Timeline = observer(function Timeline() {
  const text = useText<Key>();
  const dates = useDates();
  const periodText = usePeriodText();
  const { review, chosenReviewerTypes, scheduleKind } = useDraft();
  const { schedules } = review;
  const { scheduleType, isForever } = schedules;
  const end = dayIn(schedules.recurrenceEndDate);
  const isRecurring = scheduleKind === 'custom' && recurs(scheduleType);
  const nextRangeOf = (type: ReviewerType): DayRange | undefined => {
    const range = daysOf(schedules[type]);
    if (!range || !isRecurring) return undefined;
    const from = nextOccurrenceDay(range.from, scheduleType);
    return daysOf({ ...schedules[type], startDate: `${from}T00:00:00` });
  };
  const nextFirstDays = compact(chosenReviewerTypes.map((type) => nextRangeOf(type)?.from));
  const earliest = nextFirstDays.sort()[0];
  const comesBack = earliest !== undefined && (isForever || (end !== undefined && earliest <= end));
  /** Describes days that are counted from each employee's own date. */
  const relativeDaysText = (type: ReviewerType) => {
    const { startModifier = 0, endModifier = 0, dateOption } = schedules[type]!;
    const isAnniversary = scheduleKind === 'anniversary';
    const side = isAnniversary ? (dateOption ?? 'after') : 'newhire';
    const daysText = (count: number) =>
      text(count === 1 && isAnniversary ? 'reviews.days.one' : 'reviews.days.several', count);
    const sentence = `reviews.timeline.sentence.${side}` as const;
    return text(sentence, daysText(startModifier), daysText(endModifier));
  };
  return (
    <QelCard
      header="reviews.step.timeline"
      headerActions={<EditStepButton step="timeline" name="reviews.step.timeline" />}
    >
      <Facts>
        <Fact label="reviews.frequency">
          {text(`${textPrefix}.occurrence.${scheduleType}`)}
          {recurs(scheduleType) &&
            !isForever &&
            end &&
            ` (${text('reviews.until', dates.day(end))})`}
        </Fact>
        {chosenReviewerTypes.map((type) => (
          <Fact key={type} label={`${textPrefix}.label.${type}`}>
            {scheduleKind === 'custom'
              ? periodText(daysOf(schedules[type]))
              : relativeDaysText(type)}
          </Fact>
        ))}
      </Facts>
      {comesBack && (
        <>
          <h3 className="reviews-next">{text('reviews.timeline.next')}</h3>
          <Facts>
            {chosenReviewerTypes.map((type) => (
              <Fact key={type} label={`${textPrefix}.label.${type}`}>
                {periodText(nextRangeOf(type))}
              </Fact>
            ))}
          </Facts>
        </>
      )}
    </QelCard>
  );
});

const Questionnaire = observer(function Questionnaire({ type }: { type: ReviewerType }) {
  const text = useText<Key>();
  const wizard = useReviewWizard();
  const draft = wizard.draft!;
  const definition = draft.review.definitions[type]!;
  const { sections } = definition;
  const { scoredResponses, writtenResponses, bothResponses } = requiredAnswerCounts(
    questionsIn(definition),
  );
  const edit = draft.editableParts.questions && (
    <QelButton
      kind="tertiary"
      size="small"
      text="reviews.change"
      disabled={wizard.steps.isBusy}
      onClick={() => void wizard.openQuestionsFor(type)}
    >
      <span className="sr-only">{text(`${textPrefix}.label.${type}`)}</span>
    </QelButton>
  );
  return (
    <QelCard
      autoId={`${view}.${type}.reviewTypeSummaryCard`}
      header={
        `${textPrefix}.performanceReview.reviewType.header.${type}SectionedTitle` satisfies Key
      }
      headerActions={edit}
    >
      <Facts>
        <Fact label="reviews.scoring">{asksForScore(definition) && draft.scoringTitle(type)}</Fact>
        <Fact label="reviews.summary.scored">{scoredResponses + bothResponses}</Fact>
        <Fact label="reviews.summary.written">{writtenResponses + bothResponses}</Fact>
        {isWeighted(definition) &&
          sections.map(({ sectionId, name, weight = 0 }) => (
            <Fact key={sectionId} label={name}>
              {`${weight}%`}
            </Fact>
          ))}
      </Facts>
    </QelCard>
  );
});
