import '../charges/charges.css';
import { JOBS_CHANGED } from '@vandrel/company/client';
import { settingsRights } from '@vandrel/company/codes';
import type { CompanyJob } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { DrawerManager, openDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { findScreen } from '@vandrel/framework/manifests';
import { useCompany } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { datedListOptions } from '../charges/dated-list-options';
import { dateStatusOf, lastDayOf, stateName } from '../charges/job-or-assignment-form';
import { useListTracking } from '../charges/list-use';
import { LedgerNotice } from '../ledger/ledger-notice';
import { jobAnalytics } from './job-analytics';
import { loadJobs, nameOf } from './job-service';

/** The drawer of payroll that ends several jobs at once. */
const endSeveral = 'vandrel.app.payroll.drawer.endMultipleJobs';

const jobList = () =>
  list<CompanyJob>()({
    key: ({ primaryId }) => primaryId?.entityKey as string,
    async load(company) {
      jobAnalytics.load();
      const { jobs } = await loadJobs(company).finally(jobAnalytics.loaded);
      return jobs;
    },
    columns: {
      name: { text: 'company.jobs.job', value: nameOf, sort: 'asc', search: true },
      startDate: {
        text: 'company.charge.starts',
        value: ({ startDate }) => startDate?.day,
        date: 'medium',
        sort: 'asc',
      },
      endDate: { text: 'company.charge.ends', value: lastDayOf, date: 'medium', sort: 'asc' },
      state: {
        text: 'company.charge.state',
        value: ({ taxStates }) => taxStates && stateName(taxStates),
        sort: 'asc',
        search: true,
      },
      span: { text: 'company.charge.span', value: (job) => dateStatusOf(job), phone: false },
    },
    sortedBy: 'name',
    ...datedListOptions,
    follows: JOBS_CHANGED,
    onChange: (changed) => inject(DrawerManager).onDrawerClosed(endSeveral, () => void changed()),
  });

/** The number of rows that are visible without scrolling. */
const rowsInSight = 8;

interface JustAddedProps {
  job: CompanyJob;
  jobs: ReturnType<typeof jobList>;
  onOpen(job: CompanyJob): void;
  onDismiss(): void;
}
/** Shows a link to the new job if it is on another page of the list or further down. */
const JustAdded = observer(function JustAdded({ job, jobs, onOpen, onDismiss }: JustAddedProps) {
  const isIt = ({ primaryId }: CompanyJob) => primaryId?.entityKey === job.primaryId?.entityKey;
  if (jobs.rows.slice(0, rowsInSight).some(isIt)) return null;
  return (
    <QelAlert status="SUCCESS" header="company.jobs.justAdded" onDismiss={onDismiss}>
      <QelButton kind="tertiary" size="small" text={nameOf(job)} onClick={() => onOpen(job)} />
    </QelAlert>
  );
});

export function JobsTab() {
  const jobs = useController(jobList);
  const company = useCompany();
  useListTracking(jobs, jobAnalytics);
  const { isEnabled } = useRights(settingsRights).jobs;
  const [lastAdded, setLastAdded] = useState<CompanyJob>();
  /** The names of all jobs that were added since the tab was opened. */
  const [addedNames, setAddedNames] = useState<readonly string[]>([]);
  const onAdded = (job: CompanyJob) => {
    setLastAdded(job);
    setAddedNames((all) => [...all, nameOf(job)]);
  };
  const openJob = (job?: CompanyJob) =>
    openDrawer('vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer', { job, onAdded });
  const endJobs = () => {
    jobAnalytics.endSeveral(company);
    openDrawer(endSeveral, {});
  };
  return (
    <>
      {isEnabled && (
        <div className="company-actions">
          {findScreen('drawers', endSeveral) && (
            <QelButton kind="tertiary" text="company.jobs.endSeveral" onClick={endJobs} />
          )}
          <QelButton
            text="company.jobs.import"
            onClick={() =>
              openDrawer('vandrel.app.company.drawers.jobCosting.import', {
                onAdded: setAddedNames,
              })
            }
          />
          <QelButton kind="primary" text="company.jobs.add" onClick={() => openJob()} />
        </div>
      )}
      <LedgerNotice kind="jobcostings" names={addedNames} onDismiss={() => setAddedNames([])} />
      {lastAdded && (
        <JustAdded
          job={lastAdded}
          jobs={jobs}
          onOpen={openJob}
          onDismiss={() => setLastAdded(undefined)}
        />
      )}
      <QelList
        list={jobs}
        label="company.jobs.title"
        onOpen={openJob}
        empty={
          <QelEmptyStateMessage title="company.jobs.none" description="company.jobs.noneText" />
        }
      />
    </>
  );
}
