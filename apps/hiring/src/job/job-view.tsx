import './job-controller.css';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { jobPhases } from '../codes';
import { FailedAction } from '../posting/failed-action';
import { jobAnalytics } from '../posting/job-analytics';
import { JobStatus } from '../posting/status';
import type { JobRow } from '../records';
import { HiringHeader } from '../stage/header';
import { useHiringStage } from '../stage/hiring-stage-controller';
import type { Key } from '../texts/en';
import { BoardRefusals } from './board-refusals';
import { JobContext, JobController, tabs } from './job-controller';
import { type JobTab, jobViewAnalytics, tabPageNames } from './job-view-analytics';

export const JobView = observer(function JobView() {
  const { postingId = '' } = useHiringStage();
  return <OneJob key={postingId} id={postingId} />;
});

const OneJob = observer(function OneJob({ id }: { id: string }) {
  const stage = useHiringStage();
  const job = useController(() => new JobController(stage, id));
  const { row, steps, tab: currentTab, applications, actions, refreshingJob } = job;
  const reportLeaving = () => {
    if (row) jobViewAnalytics.leave(currentTab, row, applications.length);
  };
  return (
    <JobContext value={job}>
      <HiringHeader
        titleKey={row ? row.title || 'hiring.untitled' : 'hiring.job'}
        information={row && <Information row={row} />}
        actions={row && <Options row={row} job={job} />}
        onBack={reportLeaving}
      />
      <FailedAction actions={actions} tab={currentTab} />
      <QelLoad
        load={refreshingJob.load}
        skeleton={<QelSkeleton className="zrt-container" tabs={3} />}
      >
        {() => (
          <>
            <BoardRefusals />
            <QelTabs
              label="hiring.job"
              tabs={Object.entries(tabs).map(([tab, { text }]) => ({
                id: tab as JobTab,
                text,
                autoId: `hiring.job.${tab}`,
                mark: tab === 'candidates' && applications.length > 0 && (
                  <span className="hiring-tab-count">{applications.length}</span>
                ),
              }))}
              value={steps.place.step ?? steps.currentStep?.id}
              onChange={(tab) => void steps.show(tab)}
            >
              <QelSteps steps={steps} />
            </QelTabs>
          </>
        )}
      </QelLoad>
    </JobContext>
  );
});

const Information = ({ row }: { row: JobRow }) => (
  <span className="hiring-job-information">
    <JobStatus row={row} />
    {row.locationDetails.name}
  </span>
);

const Options = observer(function Options({
  row,
  job: { actions, tab },
}: {
  row: JobRow;
  job: JobController;
}) {
  const text = useText<Key>();
  const [first, ...others] = actions.menuOf(row);
  if (!first) return null;
  return (
    <>
      <QelButton
        kind={row.phase === jobPhases.draft ? 'primary' : 'secondary'}
        text={first.text}
        waiting={actions.isRunning}
        onClick={() => void first.onClick()}
      />
      {others.length > 0 && (
        <QelRowMenu
          label={text('hiring.optionsFor', row.title)}
          options={() => actions.menuOf(row).slice(1)}
          onOpen={() => jobAnalytics.openMenu(row, tabPageNames[tab], DeviceProfile.isDesktop)}
        />
      )}
    </>
  );
});
