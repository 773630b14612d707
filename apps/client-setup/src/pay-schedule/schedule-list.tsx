import { UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { codeText, useText } from '@vandrel/framework/locale';
import { without } from 'es-toolkit';
import { useState } from 'react';
import { useTask } from '../frame/task';
import type { CompanySchedules } from './schedule-editor';
import { ScheduleFieldset, useScheduleForm } from './schedule-form';
import type { StoredSchedule } from './schedule-service';
import type { Key } from './texts/en';

const id = 'vandrel.cso.payroll.payScheduleView.schedules';

/** Lists the pay schedules of a company that pays some employees at different times. */
export function ScheduleList({ companySchedules }: { companySchedules: CompanySchedules }) {
  const text = useText<Key>();
  const task = useTask();
  const [edited, setEdited] = useState<StoredSchedule | 'new'>();
  const [isRequired, setIsRequired] = useState(false);
  const { schedules } = companySchedules;
  if (edited)
    return (
      <EditedSchedule
        companySchedules={companySchedules}
        schedule={edited === 'new' ? undefined : edited}
        onClose={() => setEdited(undefined)}
      />
    );
  const proceed = async () => {
    if (schedules.length === 0) {
      setIsRequired(true);
      throw new UserCancellationError('There is no schedule yet.');
    }
    await task.complete();
  };
  return (
    <div className="setup-schedule">
      <QelCard
        autoId={id}
        header="setup.schedule.several"
        description="setup.schedule.several.text"
        headerActions={
          <QelButton
            text="setup.schedule.add"
            onClick={() => setEdited('new')}
            autoId={`${id}.add`}
          />
        }
      >
        {schedules.length === 0 ? (
          <>
            <p>{text('setup.schedule.none')}</p>
            {isRequired && <QelAlert status="ERROR" text="setup.schedule.required" />}
          </>
        ) : (
          <QelCardList>
            {schedules.map((schedule) => (
              <ScheduleRow
                key={schedule.scheduleId}
                schedule={schedule}
                onOpen={() => setEdited(schedule)}
              />
            ))}
          </QelCardList>
        )}
      </QelCard>
      <StepFoot work={proceed} />
    </div>
  );
}

function ScheduleRow({ schedule, onOpen }: { schedule: StoredSchedule; onOpen(): void }) {
  const text = useText<Key>();
  const { day } = useDates();
  return (
    <QelRow onOpen={onOpen}>
      <strong>{codeText('setup.schedule.', schedule.frequency)}</strong>
      <span>
        {text('setup.schedule.since', day(schedule.scheduleDetails?.[0]?.initialStartDate))}
      </span>
    </QelRow>
  );
}

interface EditedScheduleProps {
  companySchedules: CompanySchedules;
  /** Undefined for a new schedule. */
  schedule: StoredSchedule | undefined;
  onClose(): void;
}

function EditedSchedule({ companySchedules, schedule, onClose }: EditedScheduleProps) {
  const form = useScheduleForm({
    companySchedules,
    schedule,
    others: schedule ? without(companySchedules.schedules, schedule) : companySchedules.schedules,
    onSaved: onClose,
  });
  const cancel = () =>
    inject(FormManager)
      .dirtyPrompt(form.edit.formId)
      .then(onClose, () => undefined);
  return (
    <EditFields
      edit={form.edit}
      save="qel.core.label.save"
      actions={
        <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => void cancel()} />
      }
    >
      {(fields) => <ScheduleFieldset {...form} fields={fields} />}
    </EditFields>
  );
}
