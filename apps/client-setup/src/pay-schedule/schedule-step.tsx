import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { useState } from 'react';
import { TaskForm, useTask } from '../frame/task';
import { type CompanySchedules, loadCompanySchedules } from './schedule-editor';
import { ScheduleFieldset, useScheduleForm } from './schedule-form';
import { ScheduleList } from './schedule-list';
import { PAY_SCHEDULE } from './schedule-service';

/**
 * The task in which a company enters its pay schedule. A feature switch allows several schedules.
 */
export function ScheduleStep() {
  const { company } = useTask();
  const [hasSeveral] = useState(() => isSwitchedOn('CSO_MM_PAYSCHEDULE_TOGGLE'));
  const { load } = useController(() =>
    loadOnce(() => loadCompanySchedules(company), { follows: hasSeveral ? PAY_SCHEDULE : [] }),
  );
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={4} />}>
      {(companySchedules) =>
        hasSeveral ? (
          <ScheduleList companySchedules={companySchedules} />
        ) : (
          <OnlySchedule companySchedules={companySchedules} />
        )
      }
    </QelLoad>
  );
}

function OnlySchedule({ companySchedules }: { companySchedules: CompanySchedules }) {
  const [schedule] = companySchedules.schedules;
  const form = useScheduleForm({ companySchedules, schedule });
  return (
    <TaskForm edit={form.edit}>
      {(fields) => <ScheduleFieldset {...form} fields={fields} />}
    </TaskForm>
  );
}
