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
import { observer } from 'mobx-react-lite';
import { Fragment, useState } from 'react';
import { noEndDay, reviewerTypes } from '../../data/review-codes';
import type { ReviewerType } from '../../data/review-records';
import { reviewWizardAnalytics } from '../analytics/wizard-analytics';
import { reviewFactsOf } from '../analytics/words';
import { lastDayOfReviewYear } from '../model/days';
import { isActive } from '../model/draft';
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
        {(control) => <Titled control={control} hint={`reviews.title.${scheduleKind}`} />}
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

function Titled({ control, hint }: { control: React.ComponentProps<'input'>; hint: Key }) {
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
  const first = dayIn(reviewPeriod.startDate);
  const last = dayIn(reviewPeriod.endDate);
  const take = (from: Day | undefined, to: Day | undefined) => {
    const write = scheduleKind === 'newhire' ? dateOnlyTimeOf : startOfDayTimeOf;
    const ends = scheduleKind === 'anniversary' ? endOfDayTimeOf : write;
    const period =
      from && to && to !== noEndDay ? dates.period({ startDate: from, endDate: to }) : undefined;
    draft.change((one) => {
      one.reviewPeriod = {
        ...(from && { startDate: write(from) }),
        ...(to && { endDate: to === noEndDay ? `${noEndDay}T00:00:00` : ends(to) }),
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
          value={first}
          disabled={!editableParts.firstDay}
          onChange={(day) => take(day, day && lastDayOfReviewYear(day))}
        />
        {last && <p className="reviews-note">{text('reviews.period.until', dates.day(last))}</p>}
      </div>
    );
  const isOpen = scheduleKind === 'newhire' && last === noEndDay;
  return (
    <>
      <div className="reviews-pair">
        <RequiredDayField
          name="start"
          label={scheduleKind === 'newhire' ? 'reviews.period.hiredFrom' : 'reviews.period.first'}
          value={first}
          disabled={!editableParts.firstDay}
          onChange={(day) => take(day, last)}
        />
        {!isOpen && (
          <RequiredDayField
            name="end"
            label={scheduleKind === 'newhire' ? 'reviews.period.hiredTo' : 'reviews.period.last'}
            value={last}
            min={first}
            disabled={!editableParts.lastDay}
            onChange={(day) => take(first, day)}
          />
        )}
      </div>
      {scheduleKind === 'newhire' && (
        <QelCheck
          name="isOpen"
          label="reviews.period.open"
          value={isOpen}
          disabled={!editableParts.lastDay}
          onChange={(isOn) => take(first, isOn ? noEndDay : undefined)}
        />
      )}
    </>
  );
});

/** How many employees are listed by name. */
const named = 12;

interface Reviewee extends Option {
  avatar?: QelAvatarProps;
}

const Reviewees = observer(function Reviewees() {
  const text = useText<Key>();
  const draft = useDraft();
  const { review, editableParts, setupData, scheduleKind } = draft;
  const { isAllEmployees, WEIds, positionEntIds } = review.reviewees;
  const set = (change: Partial<typeof review.reviewees>) =>
    draft.change((one) => Object.assign(one.reviewees, change));
  // Employees who have left stay in a saved review, but can't be chosen again.
  const everybody = setupData.employees.flatMap(
    ({ workerId, firstName, lastName, employeeId, employmentStatus, photoId }) =>
      workerId
        ? {
            id: workerId,
            displayName: nameOf({ firstName, lastName, employeeId }),
            secondaryText: employeeId,
            avatar: {
              imageId: photoId,
              initials: initials(firstName, lastName),
              autoId: `reviews.reviewee.userIcon.${workerId}`,
            },
            isHere: isActive({ employmentStatus }),
          }
        : [],
  );
  const people = everybody.filter(({ id, isHere }) => isHere || WEIds.includes(id));
  const positions: Option[] = setupData.positions.map(({ positionEntId, title }) => ({
    id: positionEntId,
    displayName: title,
  }));
  const choose = (
    name: 'WEIds' | 'positionEntIds',
    header: Key,
    options: readonly Option[],
    value: readonly string[],
  ) => {
    const apply = (chosen: readonly Option[]) => {
      const ids = chosen.map(({ id }) => String(id));
      set({ [name]: editableParts.reviewees ? ids : [...new Set([...value, ...ids])] });
    };
    return (
      <QelOptionSelector
        multiple
        all
        name={name}
        header={header}
        options={options}
        value={value.map((id) => options.find((one) => one.id === id) ?? { id, displayName: id })}
        disabled={!editableParts.moreReviewees}
        launcher={
          <QelButton icon="cross-plus" text={header} disabled={!editableParts.moreReviewees} />
        }
        onApply={apply}
      />
    );
  };
  const capsules = (
    name: 'WEIds' | 'positionEntIds',
    options: readonly Reviewee[],
    value: readonly string[],
  ) =>
    value.slice(0, named).map((id) => {
      const known = options.find((one) => one.id === id);
      return (
        <QelCapsule
          key={id}
          text={known?.displayName ?? id}
          avatar={known?.avatar}
          autoId="reviews.reviewee"
          secondary={name === 'positionEntIds' ? 'reviews.reviewees.position' : undefined}
          onDismiss={
            editableParts.reviewees
              ? () => set({ [name]: value.filter((one) => one !== id) })
              : undefined
          }
        />
      );
    });
  const hidden = Math.max(0, WEIds.length - named) + Math.max(0, positionEntIds.length - named);
  return (
    <QelCard
      header="reviews.reviewees"
      description={scheduleKind === 'newhire' ? 'reviews.reviewees.newHires' : undefined}
    >
      {scheduleKind !== 'newhire' && (
        <div className="reviews-fields">
          <QelCheck
            name="isAllEmployees"
            label="reviews.reviewees.all"
            value={isAllEmployees}
            disabled={!editableParts.moreReviewees || (isAllEmployees && !editableParts.reviewees)}
            onChange={(isAll) => set({ isAllEmployees: isAll })}
          />
          {!isAllEmployees && (
            <>
              <div className="reviews-tools">
                {choose('positionEntIds', 'reviews.reviewees.positions', positions, positionEntIds)}
                {choose('WEIds', 'reviews.reviewees.people', people, WEIds)}
              </div>
              <div className="reviews-capsules">
                {capsules('positionEntIds', positions, positionEntIds)}
                {capsules('WEIds', people, WEIds)}
                {hidden > 0 && <span>{text('reviews.reviewees.more', hidden)}</span>}
              </div>
            </>
          )}
        </div>
      )}
    </QelCard>
  );
});

const Reviewers = observer(function Reviewers() {
  const draft = useDraft();
  const { review, editableParts } = draft;
  const turn = (type: ReviewerType, isIn: boolean) => {
    draft.setReviewer(type, isIn);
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
              onChange={(isIn) => turn(type, isIn)}
            />
            {type === 'manager' && review.definitions.manager && <ManagersReview />}
          </Fragment>
        ))}
      </div>
    </QelCard>
  );
});

/**
 * Settings for manager reviews: when reviewees can read them, and whether they must acknowledge
 * them.
 */
const ManagersReview = observer(function ManagersReview() {
  const draft = useDraft();
  const { review, editableParts } = draft;
  const { acknowledgmentPeriodValue: days, effectiveVisibilityDate } = review.definitions.manager!;
  const isAcknowledged = days !== undefined;
  const [stored] = useState(review.isNew ? undefined : dayIn(effectiveVisibilityDate));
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
            min={earliestSelectableDay(stored)}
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
        onChange={(isOn) => acknowledge(isOn ? 7 : undefined)}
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
