import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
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

const idPrefix = 'vandrel.app.humanresources';
const view = `${idPrefix}.views.performanceCreateNewReviewView.performanceReviewSummaryView`;

export const SummaryStep = observer(function SummaryStep() {
  const text = useText<Key>();
  const wizard = useReviewWizard();
  const { chosenReviewerTypes } = wizard.draft!;
  const save = text(wizard.isStored ? 'reviews.save' : 'reviews.activate');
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
        work={() => wizard.save(save)}
        onDone={(saved) => wizard.leave(saved)}
        text={save}
      />
    </div>
  );
});

function Edit({ step, name }: { step: ReviewStepId; name: Key }) {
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
  const first = dayIn(reviewPeriod.startDate);
  const last = dayIn(reviewPeriod.endDate);
  const visible = dayIn(manager?.effectiveVisibilityDate);
  const period = () =>
    scheduleKind === 'newhire'
      ? text(`${idPrefix}.views.prIndividualReviewView.underReview.subheader`, draft.evaluationDays)
      : periodText({ from: first, to: last });
  const whom = () => {
    if (scheduleKind === 'newhire')
      return text(
        last === noEndDay ? 'reviews.whom.newHires' : 'reviews.whom.newHiresUntil',
        dates.day(first),
        dates.day(last),
      );
    if (reviewees.isAllEmployees) return text('reviews.reviewees.all');
    const { length: positions } = reviewees.positionEntIds;
    const { length: people } = reviewees.WEIds;
    const chosen = [
      positions > 0 &&
        text(positions === 1 ? 'reviews.whom.position' : 'reviews.whom.positions', positions),
      people > 0 &&
        `${people} ${text(people === 1 ? `${idPrefix}.Employee` : `${idPrefix}.Employees`)}`,
    ]
      .filter(Boolean)
      .join(', ');
    return positions > 0 ? text('reviews.whom.together', chosen, draft.reviewedCount) : chosen;
  };
  const days = manager?.acknowledgmentPeriodValue;
  return (
    <QelCard
      header={title}
      description={description}
      headerActions={<Edit step="details" name="reviews.step.details" />}
    >
      <Facts>
        <Fact label="reviews.period">{period()}</Fact>
        <Fact label="reviews.reviewees">{whom()}</Fact>
        <Fact label="reviews.reviewers">
          {chosenReviewerTypes.map((type) => text(`${idPrefix}.label.${type}`)).join(', ')}
        </Fact>
        <Fact label="reviews.visibility">
          {manager &&
            (visible
              ? text('reviews.visibility.on', dates.day(visible))
              : text('reviews.visibility.done'))}
        </Fact>
        <Fact label="reviews.acknowledgment">
          {manager &&
            (days
              ? text(
                  'reviews.acknowledge.within',
                  text(days === 1 ? 'reviews.days.one' : 'reviews.days.several', days),
                )
              : text('reviews.acknowledge.not'))}
        </Fact>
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
  const ranges = chosenReviewerTypes.map((type) => [type, daysOf(schedules[type])] as const);
  const next = ranges.flatMap(([type, range]) => {
    const from =
      range && scheduleKind === 'custom' && recurs(scheduleType)
        ? nextOccurrenceDay(range.from, scheduleType)
        : undefined;
    const to = from && daysOf({ ...schedules[type], startDate: `${from}T00:00:00` })?.to;
    return from && to ? [{ type, from, to }] : [];
  });
  const earliest = next.map(({ from }) => from).sort()[0];
  const comesBack = earliest !== undefined && (isForever || (end !== undefined && earliest <= end));
  const sentence = (type: ReviewerType) => {
    const { startModifier = 0, endModifier = 0, dateOption } = schedules[type]!;
    const side =
      scheduleKind === 'newhire' ? 'newhire' : dateOption === 'before' ? 'before' : 'after';
    const days = (count: number) =>
      text(
        count === 1 && scheduleKind === 'anniversary' ? 'reviews.days.one' : 'reviews.days.several',
        count,
      );
    return text(`reviews.timeline.sentence.${side}`, days(startModifier), days(endModifier));
  };
  return (
    <QelCard
      header="reviews.step.timeline"
      headerActions={<Edit step="timeline" name="reviews.step.timeline" />}
    >
      <Facts>
        <Fact label="reviews.frequency">
          {text(`${idPrefix}.occurrence.${scheduleType}`)}
          {recurs(scheduleType) &&
            !isForever &&
            end &&
            ` (${text('reviews.until', dates.day(end))})`}
        </Fact>
        {ranges.map(([type, range]) => (
          <Fact key={type} label={`${idPrefix}.label.${type}`}>
            {scheduleKind === 'custom' ? periodText(range) : sentence(type)}
          </Fact>
        ))}
      </Facts>
      {comesBack && (
        <>
          <h3 className="reviews-next">{text('reviews.timeline.next')}</h3>
          <Facts>
            {next.map(({ type, ...range }) => (
              <Fact key={type} label={`${idPrefix}.label.${type}`}>
                {periodText(range)}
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
      <span className="sr-only">{text(`${idPrefix}.label.${type}`)}</span>
    </QelButton>
  );
  return (
    <QelCard
      autoId={`${view}.${type}.reviewTypeSummaryCard`}
      header={`${idPrefix}.performanceReview.reviewType.header.${type}SectionedTitle` satisfies Key}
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
