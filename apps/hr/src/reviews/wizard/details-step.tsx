import { type Day, earliest, today } from '@vandrel/core/day';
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
import { noEnd, reviewerTypes } from '../../data/review-codes';
import type { ReviewerType } from '../../data/review-records';
import { lastDayOfYear } from '../model/days';
import { isActive } from '../model/draft';
import { dayIn, lastTime, pickedTime, plainTime } from '../model/local-time';
import { nameOf } from '../model/name';
import { wizardReports } from '../reports/wizard-reports';
import { toldOf } from '../reports/words';
import type { Key } from '../texts/en';
import { CountField, DayField, Description } from './fields';
import { StepForm } from './step-form';
import { useDraft } from './wizard';

/** What the review is called, whom it is about and who answers. */
export const DetailsStep = observer(function DetailsStep() {
  const draft = useDraft();
  const { review, changes, kind } = draft;
  return (
    <StepForm
      step="details"
      title="reviews.step.details"
      description={changes.texts ? undefined : 'reviews.details.running'}
      more={<More />}
    >
      <QelField
        name="title"
        label="reviews.title"
        required
        error="reviews.details.titleMissing"
        disabled={!changes.texts}
        value={review.title}
        onChange={(title) => draft.change((one) => Object.assign(one, { title }))}
      >
        {(control) => <Titled control={control} hint={`reviews.title.${kind}`} />}
      </QelField>
      {(changes.texts || review.description) && (
        <Description
          id="description-textarea"
          name="description"
          value={review.description}
          disabled={!changes.texts}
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
  const { review, changes, kind } = draft;
  const { reviewPeriod } = review;
  const first = dayIn(reviewPeriod.startDate);
  const last = dayIn(reviewPeriod.endDate);
  const take = (from: Day | undefined, to: Day | undefined) => {
    const write = kind === 'newhire' ? plainTime : pickedTime;
    const ends = kind === 'anniversary' ? lastTime : write;
    const period = from && to && to !== noEnd ? dates.period({ startDate: from, endDate: to }) : undefined;
    draft.change((one) => {
      one.reviewPeriod = {
        ...(from && { startDate: write(from) }),
        ...(to && { endDate: to === noEnd ? `${noEnd}T00:00:00` : ends(to) }),
        ...(period && { period }),
      };
    });
  };
  if (kind === 'anniversary')
    return (
      <div className="reviews-pair">
        <DayField
          name="start"
          label="reviews.period.year"
          value={first}
          disabled={!changes.firstDay}
          onChange={(day) => take(day, day && lastDayOfYear(day))}
        />
        {last && <p className="reviews-note">{text('reviews.period.until', dates.day(last))}</p>}
      </div>
    );
  const isOpen = kind === 'newhire' && last === noEnd;
  return (
    <>
      <div className="reviews-pair">
        <DayField
          name="start"
          label={kind === 'newhire' ? 'reviews.period.hiredFrom' : 'reviews.period.first'}
          value={first}
          disabled={!changes.firstDay}
          onChange={(day) => take(day, last)}
        />
        {!isOpen && (
          <DayField
            name="end"
            label={kind === 'newhire' ? 'reviews.period.hiredTo' : 'reviews.period.last'}
            value={last}
            min={first}
            disabled={!changes.lastDay}
            onChange={(day) => take(first, day)}
          />
        )}
      </div>
      {kind === 'newhire' && (
        <QelCheck
          name="isOpen"
          label="reviews.period.open"
          value={isOpen}
          disabled={!changes.lastDay}
          onChange={(isOn) => take(first, isOn ? noEnd : undefined)}
        />
      )}
    </>
  );
});

/** So many are told by name. */
const named = 12;

interface Reviewee extends Option {
  avatar?: QelAvatarProps;
}

const Reviewees = observer(function Reviewees() {
  const text = useText<Key>();
  const draft = useDraft();
  const { review, changes, material, kind } = draft;
  const { isAllEmployees, WEIds, positionEntIds } = review.reviewees;
  const set = (change: Partial<typeof review.reviewees>) => draft.change((one) => Object.assign(one.reviewees, change));
  // Whoever has left stays in a stored review, but nobody can choose them any more.
  const everybody = material.employees.flatMap(({ workerId, firstName, lastName, employeeId, employmentStatus, photoId }) =>
    workerId
      ? {
          id: workerId,
          displayName: nameOf({ firstName, lastName, employeeId }),
          secondaryText: employeeId,
          avatar: { imageId: photoId, initials: initials(firstName, lastName), autoId: `reviews.reviewee.userIcon.${workerId}` },
          isHere: isActive({ employmentStatus }),
        }
      : [],
  );
  const people = everybody.filter(({ id, isHere }) => isHere || WEIds.includes(id));
  const positions: Option[] = material.positions.map(({ positionEntId, title }) => ({ id: positionEntId, displayName: title }));
  const choose = (name: 'WEIds' | 'positionEntIds', header: Key, options: readonly Option[], value: readonly string[]) => {
    const apply = (chosen: readonly Option[]) => {
      const ids = chosen.map(({ id }) => String(id));
      set({ [name]: changes.reviewees ? ids : [...new Set([...value, ...ids])] });
    };
    return (
      <QelOptionSelector
        multiple
        all
        name={name}
        header={header}
        options={options}
        value={value.map((id) => options.find((one) => one.id === id) ?? { id, displayName: id })}
        disabled={!changes.moreReviewees}
        launcher={<QelButton icon="cross-plus" text={header} disabled={!changes.moreReviewees} />}
        onApply={apply}
      />
    );
  };
  const capsules = (name: 'WEIds' | 'positionEntIds', options: readonly Reviewee[], value: readonly string[]) =>
    value.slice(0, named).map((id) => {
      const known = options.find((one) => one.id === id);
      return (
        <QelCapsule
          key={id}
          text={known?.displayName ?? id}
          avatar={known?.avatar}
          autoId="reviews.reviewee"
          secondary={name === 'positionEntIds' ? 'reviews.reviewees.position' : undefined}
          onDismiss={changes.reviewees ? () => set({ [name]: value.filter((one) => one !== id) }) : undefined}
        />
      );
    });
  const hidden = Math.max(0, WEIds.length - named) + Math.max(0, positionEntIds.length - named);
  return (
    <QelCard header="reviews.reviewees" description={kind === 'newhire' ? 'reviews.reviewees.newHires' : undefined}>
      {kind !== 'newhire' && (
        <div className="reviews-fields">
          <QelCheck
            name="isAllEmployees"
            label="reviews.reviewees.all"
            value={isAllEmployees}
            disabled={!changes.moreReviewees || (isAllEmployees && !changes.reviewees)}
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
  const { review, changes } = draft;
  const turn = (type: ReviewerType, isIn: boolean) => {
    draft.setReviewer(type, isIn);
    wizardReports.chooseReviewer(toldOf(review), isIn, type);
  };
  return (
    <QelCard header="reviews.reviewers" description="reviews.reviewers.text">
      <div className="reviews-fields">
        {reviewerTypes.map((type) => (
          <Fragment key={type}>
            <QelCheck
              name={type}
              label={`reviews.reviewers.${type}`}
              value={draft.reviewers.includes(type)}
              disabled={!changes.reviewers}
              onChange={(isIn) => turn(type, isIn)}
            />
            {type === 'manager' && review.definitions.manager && <ManagersReview />}
          </Fragment>
        ))}
      </div>
    </QelCard>
  );
});

/** What becomes of what managers have written. */
const ManagersReview = observer(function ManagersReview() {
  const draft = useDraft();
  const { review, changes } = draft;
  const { acknowledgmentPeriodValue: days, effectiveVisibilityDate } = review.definitions.manager!;
  const isAcknowledged = days !== undefined;
  const [stored] = useState(review.isNew ? undefined : dayIn(effectiveVisibilityDate));
  const set = (change: object) => draft.change(({ definitions }) => Object.assign(definitions.manager!, change));
  const acknowledge = (value: number | undefined) => {
    set({ acknowledgmentPeriodValue: value });
    wizardReports.requestAcknowledgment(toldOf(review), value);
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
          disabled={!changes.reviewers}
          value={effectiveVisibilityDate ? 'day' : ''}
          onChange={(value) => set({ effectiveVisibilityDate: value ? pickedTime(today()) : null })}
        />
        {effectiveVisibilityDate && (
          <DayField
            name="visibleFrom"
            label="reviews.visibility.from"
            value={dayIn(effectiveVisibilityDate)}
            // A copy comes with the former review’s day: once that is past, each answer would show as soon as it is done.
            min={earliest(stored)}
            disabled={!changes.reviewers}
            onChange={(day) => day && set({ effectiveVisibilityDate: pickedTime(day) })}
          />
        )}
      </div>
      <QelCheck
        name="isAcknowledged"
        label="reviews.acknowledge"
        value={isAcknowledged}
        disabled={!changes.reviewers}
        onChange={(isOn) => acknowledge(isOn ? 7 : undefined)}
      />
      {isAcknowledged && (
        <CountField
          name="acknowledgmentDays"
          label="reviews.acknowledge.days"
          least={1}
          most={365}
          value={days}
          disabled={!changes.reviewers}
          onChange={(value) => set({ acknowledgmentPeriodValue: value ?? 0 })}
        />
      )}
    </div>
  );
});
