import '../time-off.css';
import type { Day } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow, ValidationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { dayIn, realDay } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import { unsetDate } from '@vandrel/time/schedule';
import type { EmployeeTimeOffPolicy } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { TimeOffPerson, TimeOffPersonDrawerContext } from '../environment';
import { readPolicy } from '../policy';
import { measureTimeOffStep } from '../steps';
import type { Key } from '../texts/en';
import { drawerAnalytics, leaveTrackingOptions } from './drawer-analytics';

const textPrefix = 'vandrel.app.time.admin.timeOff';
const maxMonths = 1200;

interface PolicyDetails {
  policy: EmployeeTimeOffPolicy;
  /** The day from which the employee earns time off. Empty if none is set. */
  start: Day;
  months: string;
}

async function readDetails(person: TimeOffPerson): Promise<PolicyDetails> {
  const policy = await readPolicy(person);
  if (!policy) throw new ValidationError('The person has no policy.');
  return {
    policy,
    start: realDay(policy.AccrualStartDate) ?? '',
    months: `${policy.AdditionalMonthsOfService ?? ''}`,
  };
}

function policyDrawer() {
  /** The details as they are saved. */
  let savedDetails: PolicyDetails | undefined;
  const { policy: policyAnalytics } = drawerAnalytics;
  return new EditDrawer<PolicyDetails, TimeOffPersonDrawerContext>({
    async open({ person }) {
      savedDetails = await readDetails(person);
      return savedDetails;
    },
    async loadCurrent({ person }) {
      savedDetails = await readDetails(person);
      return savedDetails;
    },
    async save({ start, months }, { person }) {
      const { account, userId, weid } = person;
      const { policy, ...savedFields } = savedDetails!;
      const changedFields = [
        savedFields.start !== start && 'Accrual Start Date',
        savedFields.months !== months && 'Additional Months of Service',
      ];
      const params = {
        TLRUserID: userId,
        AccrualsStartDate: start || dayIn(unsetDate),
        AdditionalMonthsOfService: Number(months),
      };
      const report = (isDone: boolean) =>
        policyAnalytics.saved(weid, policy.TimeOffPolicyName ?? '', isDone, {
          detail: changedFields.filter(Boolean).join(', '),
        });
      const sending = measureTimeOffStep('policy', (step) =>
        account.call(
          'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.UPDATE_EMPLOYEE_TIME_OFF_ACCRUALS_DATA',
          params,
          step,
        ),
      );
      await trackOutcome(sending, report);
      sendNotice('TIME_OFF_CHANGED', { userId });
      const current = await readDetails(person).catch(
        logAndSwallow('The policy was not loaded again.'),
      );
      savedDetails = current ?? undefined;
    },
    // The drawer stays open and shows the saved values.
    nextRecord: () => savedDetails,
    toast: `${textPrefix}.policy.done`,
    ...leaveTrackingOptions(policyAnalytics, { closeButton: 'X', back: 'Back' }),
  });
}

/** Returns for example "11 years, 10 months". */
function serviceText(months: number | undefined): string {
  if (months === undefined) return '';
  const countText = (count: number, unit: 'year' | 'month') =>
    new Intl.NumberFormat(inject(LocaleService).getLocaleId(), {
      style: 'unit',
      unit,
      unitDisplay: 'long',
    }).format(count);
  const years = Math.floor(months / 12);
  const otherMonths = months % 12;
  const parts = [];
  if (years > 0) parts.push(countText(years, 'year'));
  if (otherMonths > 0 || years === 0) parts.push(countText(otherMonths, 'month'));
  return parts.join(', ');
}

/** The drawer with an employee's policy, and the date from which they earn time off. */
export const ManageBalancesDrawer = observer(function ManageBalancesDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(policyDrawer);
  const { value, context, knownRecord } = edit;
  // The version that the user is editing. After a save, `knownRecord` is a new version, so the drawer
  // only shows it again. A click on "Edit" alone doesn't count as an unsaved change.
  const [editedVersion, setEditedVersion] = useState<typeof knownRecord>();
  const isEditing = editedVersion !== undefined && editedVersion === knownRecord;
  const beginEditing = () => {
    drawerAnalytics.policy.opened(context!.person.weid);
    setEditedVersion(knownRecord);
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title={value?.policy.TimeOffPolicyName ?? `${textPrefix}.policy`}
      subtitle={context?.person.name}
      save={isEditing ? undefined : null}
      actions={
        value &&
        !isEditing &&
        context!.person.rights.canEditPolicy && (
          <QelButton
            text="vandrel.app.time.admin.tasks.edit"
            autoId="timeOff.policy.edit"
            onClick={beginEditing}
          />
        )
      }
    >
      {({ policy, start }) => (
        <div className="days-off-drawer">
          <Facts>
            <Fact label={`${textPrefix}.effective`}>{dates.day(dayIn(policy.EffectiveDate))}</Fact>
            <Fact label={`${textPrefix}.service`}>{serviceText(policy.LengthOfService)}</Fact>
            {!isEditing && (
              <Fact label={`${textPrefix}.accrualStart`}>
                {start ? dates.day(start) : text(`${textPrefix}.notSet`)}
              </Fact>
            )}
            {!isEditing && (
              <Fact label={`${textPrefix}.moreService`}>
                {serviceText(policy.AdditionalMonthsOfService)}
              </Fact>
            )}
          </Facts>
          {isEditing && (
            <>
              <DayField
                {...edit.field('start')}
                label={`${textPrefix}.accrualStart`}
                required={realDay(policy.AccrualStartDate) !== undefined}
              />
              <QelField
                {...edit.field('months')}
                label={`${textPrefix}.moreServiceMonths`}
                required
                error={`${textPrefix}.monthsWrong`}
              >
                {(control) => <input {...control} type="number" min={0} max={maxMonths} step={1} />}
              </QelField>
            </>
          )}
        </div>
      )}
    </EditDrawerFrame>
  );
});
