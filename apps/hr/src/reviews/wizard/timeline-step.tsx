import { type Day, today } from '@vandrel/core/day';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { minBy, uniq } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { reviewerTypeIds } from '../../data/review-codes';
import type { ReviewerType, ReviewSchedule, ScheduleType } from '../../data/review-records';
import { reviewWizardAnalytics } from '../analytics/wizard-analytics';
import { capital, reviewFactsOf } from '../analytics/words';
import {
  daysOf,
  durationTextOf,
  nextOccurrenceDay,
  participationOf,
  recurrencesOf,
  recurs,
} from '../model/days';
import { isActive, type ReviewDraft } from '../model/draft';
import { dateOnlyTimeOf, dayIn, startOfDayTimeOf } from '../model/local-time';
import { nameOf } from '../model/name';
import type { Key } from '../texts/en';
import { firstBegin, participationDayCount } from './faults';
import { CountField, RequiredDayField } from './fields';
import { StepForm } from './step-form';
import { useDraft } from './wizard';

export const TimelineStep = observer(function TimelineStep() {
  const draft = useDraft();
  return (
    <StepForm
      step="timeline"
      title="reviews.timeline.title"
      description={`reviews.timeline.${draft.scheduleKind}`}
      more={<More />}
    >
      {draft.chosenReviewerTypes.map((type) => (
        <fieldset key={type} className="reviews-group">
          <Legend type={type} />
          {draft.scheduleKind === 'custom' ? (
            <FixedDaysFields type={type} />
          ) : (
            <RelativeDaysFields type={type} />
          )}
        </fieldset>
      ))}
    </StepForm>
  );
});

const More = observer(function More() {
  return (
    <>
      {useDraft().scheduleKind !== 'newhire' && <Recurrence />}
      <Reminders />
    </>
  );
});

function Legend({ type }: { type: ReviewerType }) {
  const text = useText<Key>();
  return <legend>{text(`vandrel.app.humanresources.label.${type}`)}</legend>;
}

const scheduleOf = (draft: ReviewDraft, type: ReviewerType) => draft.review.schedules[type]!;

/** Fields for days that are the same for all reviewees. */
const FixedDaysFields = observer(function FixedDaysFields({ type }: { type: ReviewerType }) {
  const draft = useDraft();
  const { editableParts, review } = draft;
  const range = daysOf(scheduleOf(draft, type));
  const from = dayIn(scheduleOf(draft, type).startDate);
  // Kept here, because the review can't store a last day without a first day.
  const [to, setTo] = useState(range?.to);
  const setDays = (first: Day | undefined, last: Day | undefined) => {
    setTo(last);
    draft.change(({ schedules }) => {
      const isRange = first !== undefined && last !== undefined && first <= last;
      schedules[type] = {
        ...(first && { startDate: startOfDayTimeOf(first) }),
        ...(isRange && { duration: durationTextOf({ from: first, to: last }) }),
      };
    });
  };
  const facts = reviewFactsOf(review);
  const now = today();
  // The days of a saved review may be in the past, and stay valid.
  const [savedRange] = useState(review.isNew ? undefined : range);
  const earliestFor = (savedDay: Day | undefined) => (savedDay && savedDay < now ? savedDay : now);
  const earliestEnd = earliestFor(savedRange?.to);
  return (
    <div className="reviews-pair">
      <RequiredDayField
        name={`${type}.start`}
        label="vandrel.app.humanresources.performanceReviews.SpecificDatesSelector.startsOn"
        value={from}
        min={earliestFor(savedRange?.from)}
        disabled={!editableParts.begin}
        onChange={(day) => {
          setDays(day, to);
          reviewWizardAnalytics.chooseStart(facts, type, day ? dateOnlyTimeOf(day) : '');
        }}
      />
      <RequiredDayField
        name={`${type}.end`}
        label="vandrel.app.humanresources.performanceReviews.SpecificDatesSelector.endsOn"
        value={to}
        min={from && from > earliestEnd ? from : earliestEnd}
        max={from && nextOccurrenceDay(from, 'yearly')}
        disabled={!editableParts.end}
        onChange={(day) => {
          setDays(from, day);
          reviewWizardAnalytics.chooseEnd(facts, type, day ? dateOnlyTimeOf(day) : '');
        }}
      />
    </div>
  );
});

/** Fields for days that are counted from each employee's own date. */
const RelativeDaysFields = observer(function RelativeDaysFields({ type }: { type: ReviewerType }) {
  const draft = useDraft();
  const { editableParts, review, scheduleKind } = draft;
  const { startModifier, endModifier, dateOption } = scheduleOf(draft, type);
  const facts = reviewFactsOf(review);
  const set = (change: ReviewSchedule) => {
    draft.change(({ schedules }) => Object.assign(schedules[type]!, change));
    const { startModifier: days, dateOption: side = 'after' } = scheduleOf(draft, type);
    if (days === undefined || 'endModifier' in change) return;
    const words =
      scheduleKind === 'anniversary'
        ? `${days} Days ${capital(side)} Anniversary`
        : `${days} Days After Hire Date`;
    reviewWizardAnalytics.chooseStart(facts, type, words);
  };
  return (
    <>
      <div className="reviews-pair">
        <CountField
          name={`${type}.start`}
          label={
            scheduleKind === 'anniversary'
              ? 'reviews.timeline.distance'
              : 'reviews.timeline.afterHire'
          }
          value={startModifier}
          max={scheduleKind === 'anniversary' ? 180 : undefined}
          disabled={!editableParts.begin}
          onChange={(value) => set({ startModifier: value })}
        />
        {scheduleKind === 'anniversary' && (
          <QelField
            name={`${type}.side`}
            label="reviews.timeline.side"
            options={[
              ['before', 'reviews.timeline.before'],
              ['after', 'reviews.timeline.after'],
            ]}
            disabled={!editableParts.begin}
            value={dateOption ?? 'after'}
            onChange={(value) => set({ dateOption: value === 'before' ? 'before' : 'after' })}
          />
        )}
        <CountField
          name={`${type}.open`}
          label="reviews.timeline.open"
          min={1}
          max={365}
          value={endModifier}
          disabled={!editableParts.end}
          onChange={(value) => {
            set({ endModifier: value });
            reviewWizardAnalytics.chooseEnd(facts, type, value);
          }}
        />
      </div>
      <ExampleNote type={type} />
    </>
  );
});

/** Shows the next reviewee as an example, so that users see what the numbers mean. */
const ExampleNote = observer(function ExampleNote({ type }: { type: ReviewerType }) {
  const text = useText<Key>();
  const dates = useDates();
  const draft = useDraft();
  const { startModifier, endModifier } = scheduleOf(draft, type);
  if (startModifier === undefined || !endModifier) return null;
  const reviewees = revieweesOf(draft).flatMap((employee) => {
    const range = participationOf(draft.review, type, dayIn(employee.hireDate));
    return range && range.to >= today() ? [{ name: nameOf(employee), range }] : [];
  });
  const next = minBy(reviewees, ({ range }) => Date.parse(range.from));
  if (!next) return null;
  const period = dates.period({ startDate: next.range.from, endDate: next.range.to });
  return <p className="reviews-note">{text('reviews.timeline.example', next.name, period)}</p>;
});

function revieweesOf({ review, setupData }: ReviewDraft) {
  const { isAllEmployees, WEIds, positionEntIds } = review.reviewees;
  const activeEmployees = setupData.employees.filter(isActive);
  if (isAllEmployees) return activeEmployees;
  const positions = setupData.positions.filter((one) => positionEntIds.includes(one.positionEntId));
  const chosenIds = new Set([...WEIds, ...positions.flatMap(({ workerIds }) => workerIds)]);
  return activeEmployees.filter(({ workerId }) => workerId && chosenIds.has(workerId));
}

const Recurrence = observer(function Recurrence() {
  const draft = useDraft();
  const { review, editableParts } = draft;
  const { scheduleType, isForever, recurrenceEndDate } = review.schedules;
  const set = (change: object) => draft.change(({ schedules }) => Object.assign(schedules, change));
  const choose = (type: string) => {
    set({ scheduleType: type as ScheduleType, isForever: true, recurrenceEndDate: null });
    reviewWizardAnalytics.chooseRecurrence(type);
  };
  // A saved review can have a type that can't be chosen any more.
  const types = uniq([...recurrencesOf(scheduleType), scheduleType]);
  return (
    <QelCard header="reviews.recurrence">
      <div className="reviews-pair">
        <QelField
          name="recurrence"
          label="reviews.frequency"
          options={types.map((type) => [type, `vandrel.app.humanresources.occurrence.${type}`])}
          disabled={!editableParts.begin}
          value={scheduleType}
          onChange={choose}
        />
        {recurs(scheduleType) && (
          <QelField
            name="isForever"
            label="reviews.recurrence.until"
            options={[
              ['', 'reviews.recurrence.forever'],
              ['day', 'reviews.recurrence.day'],
            ]}
            disabled={!editableParts.end}
            value={isForever ? '' : 'day'}
            onChange={(value) => set({ isForever: value === '', recurrenceEndDate: null })}
          />
        )}
        {recurs(scheduleType) && !isForever && (
          <RequiredDayField
            name="recurrenceDate"
            label="reviews.recurrence.last"
            value={dayIn(recurrenceEndDate)}
            min={firstBegin(draft)}
            disabled={!editableParts.end}
            onChange={(day) => set({ recurrenceEndDate: day ? startOfDayTimeOf(day) : null })}
          />
        )}
      </div>
    </QelCard>
  );
});

/** Settings for reminders, which are sent at a fixed interval until the reviewer is done. */
const Reminders = observer(function Reminders() {
  const draft = useDraft();
  const { review, chosenReviewerTypes, editableParts } = draft;
  const { reviewAdditionalReminders: reminders } = review;
  const toggle = (reviewTypeId: number, isOn: boolean) =>
    draft.change((one) => {
      const others = reminders.filter((reminder) => reminder.reviewTypeId !== reviewTypeId);
      one.reviewAdditionalReminders = isOn ? [...others, { reviewTypeId, frequency: 1 }] : others;
    });
  return (
    <QelCard header="reviews.reminders" description="reviews.reminders.text">
      <div className="reviews-fields">
        {chosenReviewerTypes.map((type) => {
          const index = reminders.findIndex(
            ({ reviewTypeId }) => reviewTypeId === reviewerTypeIds[type],
          );
          const label = `vandrel.app.humanresources.label.${type}` as const;
          return (
            <div key={type} className="reviews-fields">
              <QelCheck
                name={`${type}.reminder`}
                label={label}
                value={index >= 0}
                disabled={!editableParts.end}
                onChange={(isOn) => toggle(reviewerTypeIds[type], isOn)}
              />
              {index >= 0 && (
                <div className="reviews-inset">
                  <CountField
                    name={`${type}.reminderModifier`}
                    label="reviews.reminders.every"
                    min={1}
                    max={Math.max(1, participationDayCount(draft, type) ?? 365)}
                    disabled={!editableParts.end}
                    autoId={`vandrel.app.humanresources.performanceReviews.reminders.${type}`}
                    value={reminders[index]!.frequency}
                    onChange={(frequency) =>
                      draft.change((one) =>
                        Object.assign(one.reviewAdditionalReminders[index]!, { frequency }),
                      )
                    }
                  />
                </div>
              )}
            </div>
          );
        })}
      </div>
    </QelCard>
  );
});
