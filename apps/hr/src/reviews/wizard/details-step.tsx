import { type Day, earliestSelectableDay, today } from '@vandrel/core/day';
import { initials } from '@vandrel/core/person-name';
import type { QelAvatarProps } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { uniq } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { Fragment, useState } from 'react';
import { noEndDay, reviewerTypes } from '../../data/review-codes';
import type { Review, ReviewEmployee, ReviewerType } from '../../data/review-records';
import { reviewWizardAnalytics } from '../analytics/wizard-analytics';
import { reviewFactsOf } from '../analytics/words';
import { lastDayOfReviewYear } from '../model/days';
import { isActive, type ReviewDraft } from '../model/draft';
import { dateOnlyTimeOf, dayIn, endOfDayTimeOf, startOfDayTimeOf } from '../model/local-time';
import { nameOf } from '../model/name';
import type { Key } from '../texts/en';
import { CountField, Description, RequiredDayField } from './fields';
import { StepForm } from './step-form';
import { useDraft } from './wizard';

export const DetailsStep = observer(function DetailsStep() {
  const draft = useDraft();
  const { review, editableParts, scheduleKind } = draft;
  return (
    <StepForm
      step="details"
      title="reviews.step.details"
      description={editableParts.texts ? undefined : 'reviews.details.running'}
      more={<More />}
    >
      <QelField
        name="title"
        label="reviews.title"
        required
        error="reviews.details.titleMissing"
        disabled={!editableParts.texts}
        value={review.title}
        onChange={(title) => draft.change((one) => Object.assign(one, { title }))}
      >
        {(control) => <TitleInput control={control} hint={`reviews.title.${scheduleKind}`} />}
      </QelField>
      {(editableParts.texts || review.description) && (
        <Description
          id="description-textarea"
          name="description"
          value={review.description}
          disabled={!editableParts.texts}
          onChange={(description) => draft.change((one) => Object.assign(one, { description }))}
        />
      )}
      <Period />
    </StepForm>
  );
});

function TitleInput({ control, hint }: { control: React.ComponentProps<'input'>; hint: Key }) {
  const text = useText<Key>();
  return <input {...control} placeholder={text(hint)} maxLength={100} />;
}

const More = () => (
  <>
    <Reviewees />
    <Reviewers />
  </>
);

const Period = observer(function Period() {
  const text = useText<Key>();
  const dates = useDates();
  const draft = useDraft();
  const { review, editableParts, scheduleKind } = draft;
  const { reviewPeriod } = review;
  const firstDay = dayIn(reviewPeriod.startDate);
  const lastDay = dayIn(reviewPeriod.endDate);
  const setPeriod = (from: Day | undefined, to: Day | undefined) => {
    const startTimeOf = scheduleKind === 'newhire' ? dateOnlyTimeOf : startOfDayTimeOf;
    const endTimeOf = scheduleKind === 'anniversary' ? endOfDayTimeOf : startTimeOf;
    const period =
      from && to && to !== noEndDay ? dates.period({ startDate: from, endDate: to }) : undefined;
    draft.change((one) => {
      one.reviewPeriod = {
        ...(from && { startDate: startTimeOf(from) }),
        ...(to && { endDate: to === noEndDay ? `${noEndDay}T00:00:00` : endTimeOf(to) }),
        ...(period && { period }),
      };
    });
  };
  if (scheduleKind === 'anniversary')
    return (
      <div className="reviews-pair">
        <RequiredDayField
          name="start"
          label="reviews.period.year"
          value={firstDay}
          disabled={!editableParts.firstDay}
          onChange={(day) => setPeriod(day, day && lastDayOfReviewYear(day))}
        />
        {lastDay && (
          <p className="reviews-note">{text('reviews.period.until', dates.day(lastDay))}</p>
        )}
      </div>
    );
  const isOpen = scheduleKind === 'newhire' && lastDay === noEndDay;
  return (
    <>
      <div className="reviews-pair">
        <RequiredDayField
          name="start"
          label={scheduleKind === 'newhire' ? 'reviews.period.hiredFrom' : 'reviews.period.first'}
          value={firstDay}
          disabled={!editableParts.firstDay}
          onChange={(day) => setPeriod(day, lastDay)}
        />
        {!isOpen && (
          <RequiredDayField
            name="end"
            label={scheduleKind === 'newhire' ? 'reviews.period.hiredTo' : 'reviews.period.last'}
            value={lastDay}
            min={firstDay}
            disabled={!editableParts.lastDay}
            onChange={(day) => setPeriod(firstDay, day)}
          />
        )}
      </div>
      {scheduleKind === 'newhire' && (
        <QelCheck
          name="isOpen"
          label="reviews.period.open"
          value={isOpen}
          disabled={!editableParts.lastDay}
          onChange={(isOn) => setPeriod(firstDay, isOn ? noEndDay : undefined)}
        />
      )}
    </>
  );
});

/** How many employees, and how many positions, are listed by name. */
const maxNames = 12;

const Reviewees = observer(function Reviewees() {
  const text = useText<Key>();
  const draft = useDraft();
  const { review, editableParts, setupData, scheduleKind } = draft;
  const { isAllEmployees, WEIds, positionEntIds } = review.reviewees;
  if (scheduleKind === 'newhire')
    return <QelCard header="reviews.reviewees" description="reviews.reviewees.newHires" />;
  // Employees who have left stay in a saved review, but can't be chosen again.
  const employees = setupData.employees.filter(
    (one) => one.workerId && (isActive(one) || WEIds.includes(one.workerId)),
  );
  const employeeOptions = employees.map(employeeOptionOf);
  const positionOptions = setupData.positions.map(({ positionEntId, title }) => ({
    id: positionEntId,
    displayName: title,
  }));
  const hiddenCount =
    Math.max(0, WEIds.length - maxNames) + Math.max(0, positionEntIds.length - maxNames);
  return (
    <QelCard header="reviews.reviewees">
      <div className="reviews-fields">
        <QelCheck
          name="isAllEmployees"
          label="reviews.reviewees.all"
          value={isAllEmployees}
          disabled={!editableParts.moreReviewees || (isAllEmployees && !editableParts.reviewees)}
          onChange={(isAll) => changeReviewees(draft, { isAllEmployees: isAll })}
        />
        {!isAllEmployees && (
          <>
            <div className="reviews-tools">
              <RevieweeSelector
                name="positionEntIds"
                header="reviews.reviewees.positions"
                options={positionOptions}
              />
              <RevieweeSelector
                name="WEIds"
                header="reviews.reviewees.people"
                options={employeeOptions}
              />
            </div>
            <div className="reviews-capsules">
              <RevieweeCapsules name="positionEntIds" options={positionOptions} />
              <RevieweeCapsules name="WEIds" options={employeeOptions} />
              {hiddenCount > 0 && <span>{text('reviews.reviewees.more', hiddenCount)}</span>}
            </div>
          </>
        )}
      </div>
    </QelCard>
  );
});

interface RevieweeOption extends Option {
  id: string;
  avatar?: QelAvatarProps;
}

function employeeOptionOf(employee: ReviewEmployee): RevieweeOption {
  const { workerId = '', firstName, lastName, employeeId, photoId } = employee;
  return {
    id: workerId,
    displayName: nameOf(employee),
    secondaryText: employeeId,
    avatar: {
      imageId: photoId,
      initials: initials(firstName, lastName),
      autoId: `reviews.reviewee.userIcon.${workerId}`,
    },
  };
}

const changeReviewees = (draft: ReviewDraft, change: Partial<Review['reviewees']>) =>
  draft.change(({ reviewees }) => Object.assign(reviewees, change));

interface RevieweeGroupProps {
  /** The field of the review that contains the chosen IDs. */
  name: 'WEIds' | 'positionEntIds';
  options: readonly RevieweeOption[];
}

const RevieweeSelector = observer(function RevieweeSelector({
  name,
  options,
  header,
}: RevieweeGroupProps & { header: Key }) {
  const draft = useDraft();
  const { review, editableParts } = draft;
  const chosenIds = review.reviewees[name];
  const apply = (chosen: readonly Option[]) => {
    const ids = chosen.map(({ id }) => String(id));
    // In a running review, reviewees can only be added.
    changeReviewees(draft, {
      [name]: editableParts.reviewees ? ids : uniq([...chosenIds, ...ids]),
    });
  };
  return (
    <QelOptionSelector
      multiple
      all
      name={name}
      header={header}
      options={options}
      value={chosenIds.map((id) => options.find((one) => one.id === id) ?? { id, displayName: id })}
      disabled={!editableParts.moreReviewees}
      launcher={
        <QelButton icon="cross-plus" text={header} disabled={!editableParts.moreReviewees} />
      }
      onApply={apply}
    />
  );
});

const RevieweeCapsules = observer(function RevieweeCapsules({ name, options }: RevieweeGroupProps) {
  const draft = useDraft();
  const chosenIds = draft.review.reviewees[name];
  const remove = (id: string) =>
    changeReviewees(draft, { [name]: chosenIds.filter((one) => one !== id) });
  return chosenIds.slice(0, maxNames).map((id) => {
    const option = options.find((one) => one.id === id);
    return (
      <QelCapsule
        key={id}
        text={option?.displayName ?? id}
        avatar={option?.avatar}
        autoId="reviews.reviewee"
        secondary={name === 'positionEntIds' ? 'reviews.reviewees.position' : undefined}
        onDismiss={draft.editableParts.reviewees ? () => remove(id) : undefined}
      />
    );
  });
});

const Reviewers = observer(function Reviewers() {
  const draft = useDraft();
  const { review, editableParts } = draft;
  const toggle = (type: ReviewerType, isIn: boolean) => {
    if (isIn) draft.addReviewer(type);
    else draft.removeReviewer(type);
    reviewWizardAnalytics.chooseReviewer(reviewFactsOf(review), isIn, type);
  };
  return (
    <QelCard header="reviews.reviewers" description="reviews.reviewers.text">
      <div className="reviews-fields">
        {reviewerTypes.map((type) => (
          <Fragment key={type}>
            <QelCheck
              name={type}
              label={`reviews.reviewers.${type}`}
              value={draft.chosenReviewerTypes.includes(type)}
              disabled={!editableParts.reviewers}
              onChange={(isIn) => toggle(type, isIn)}
            />
            {type === 'manager' && review.definitions.manager && <ManagerReviewSettings />}
          </Fragment>
        ))}
      </div>
    </QelCard>
  );
});

const usualAcknowledgmentDays = 7;

/**
 * Settings for manager reviews: when reviewees can read them, and whether they must acknowledge
 * them.
 */
const ManagerReviewSettings = observer(function ManagerReviewSettings() {
  const draft = useDraft();
  const { review, editableParts } = draft;
  const { acknowledgmentPeriodValue: days, effectiveVisibilityDate } = review.definitions.manager!;
  const isAcknowledged = days !== undefined;
  const [storedDay] = useState(review.isNew ? undefined : dayIn(effectiveVisibilityDate));
  const set = (change: object) =>
    draft.change(({ definitions }) => Object.assign(definitions.manager!, change));
  const acknowledge = (value: number | undefined) => {
    set({ acknowledgmentPeriodValue: value });
    reviewWizardAnalytics.requestAcknowledgment(reviewFactsOf(review), value);
  };
  return (
    <div className="reviews-inset">
      <div className="reviews-pair">
        <QelField
          name="visibility"
          label="reviews.visibility"
          options={[
            ['', 'reviews.visibility.done'],
            ['day', 'reviews.visibility.day'],
          ]}
          disabled={!editableParts.reviewers}
          value={effectiveVisibilityDate ? 'day' : ''}
          onChange={(value) =>
            set({ effectiveVisibilityDate: value ? startOfDayTimeOf(today()) : null })
          }
        />
        {effectiveVisibilityDate && (
          <RequiredDayField
            name="visibleFrom"
            label="reviews.visibility.from"
            value={dayIn(effectiveVisibilityDate)}
            // A copy has the visibility date of the original. If that day is past, reviewees could
            // read each assessment as soon as it is complete.
            min={earliestSelectableDay(storedDay)}
            disabled={!editableParts.reviewers}
            onChange={(day) => day && set({ effectiveVisibilityDate: startOfDayTimeOf(day) })}
          />
        )}
      </div>
      <QelCheck
        name="isAcknowledged"
        label="reviews.acknowledge"
        value={isAcknowledged}
        disabled={!editableParts.reviewers}
        onChange={(isOn) => acknowledge(isOn ? usualAcknowledgmentDays : undefined)}
      />
      {isAcknowledged && (
        <CountField
          name="acknowledgmentDays"
          label="reviews.acknowledge.days"
          min={1}
          max={365}
          value={days}
          disabled={!editableParts.reviewers}
          onChange={(value) => set({ acknowledgmentPeriodValue: value ?? 0 })}
        />
      )}
    </div>
  );
});
