import { today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelProgressiveSelector } from '@vandrel/framework/kit/progressive-selector';
import type { Option } from '@vandrel/framework/kit/selector';
import { Pages } from '@vandrel/framework/pages';
import { usePlace } from '@vandrel/framework/place';
import { payrollService } from '@vandrel/payroll/service';
import { observer } from 'mobx-react-lite';
import { pageOf } from './assignment-sources';

const autoId = 'vandrel.app.payroll.drawer.endMultipleJobs';

interface JobsToEnd {
  jobs: readonly Option[];
  endDate: string;
}

async function endJobs(clientId: string, { jobs, endDate }: JobsToEnd) {
  if (endDate < today()) throw objection('payroll.endJobs.early');
  await payrollService.endJobs({ clientId }, { ids: jobs.map(({ id }) => String(id)), endDate });
}

export const EndJobsDrawer = observer(function EndJobsDrawer() {
  const clientId = usePlace().company?.displayId ?? '';
  const edit = useController(
    () =>
      new EditDrawer<JobsToEnd>({
        open: () => ({ jobs: [], endDate: today() }),
        save: (value) => endJobs(clientId, value),
        toast: 'payroll.endJobs.done',
      }),
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.endJobs.title"
      subtitle="payroll.endJobs.text"
      save="payroll.endJobs.end"
      canSave={Boolean(edit.value?.jobs.length)}
    >
      {() => (
        <>
          <QelField
            {...edit.field('endDate')}
            type="date"
            required
            autoId={`${autoId}.endDate`}
            label="payroll.endJobs.last"
            error="payroll.endJobs.missingDay"
          />
          <Jobs {...edit.field('jobs')} clientId={clientId} />
        </>
      )}
    </EditDrawerFrame>
  );
});

interface JobsProps {
  clientId: string;
  value: readonly Option[];
  onChange(jobs: readonly Option[]): void;
}

const Jobs = observer(function Jobs({ clientId, value, onChange }: JobsProps) {
  const jobs = useController(
    () =>
      new Pages(async ({ page, search }) => {
        const answer = await payrollService.jobs({ clientId, checkdate: today(), page, search });
        return pageOf(answer, ({ id, name }) => ({ id, displayName: name }));
      }),
  );
  return (
    <div className="payroll-end-jobs">
      {value.length > 0 && (
        <ul>
          {value.map(({ id, displayName }) => (
            <li key={id}>{displayName}</li>
          ))}
        </ul>
      )}
      <QelProgressiveSelector
        autoId={`${autoId}.jobs`}
        header="payroll.endJobs.jobs"
        launcher={<QelButton text="payroll.endJobs.choose" />}
        multiple
        pages={jobs}
        value={value}
        onApply={onChange}
      />
    </div>
  );
});
