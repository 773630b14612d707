import './list.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { type FilterStep, QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList } from '@vandrel/framework/kit/list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { at } from '../analytics/rule';
import { HiringTiles } from '../candidates/tiles/hiring-tiles';
import { jobPhases } from '../codes';
import { Explained } from '../posting/explained';
import { FailedAction } from '../posting/failed-action';
import { JobActions } from '../posting/job-actions';
import { statusTexts } from '../posting/status';
import { JobPortalCard } from '../preferences/portal/portal-card';
import type { JobRow } from '../records';
import { HiringHeader } from '../stage/header';
import { useHiringStage } from '../stage/hiring-stage';
import type { Key } from '../texts/en';
import { ActionsContext, JobCard } from './cells';
import { Jobs } from './jobs';
import { listEvents } from './list-events';

const steps = { open: 'openFilters', apply: 'applyFilters', cancel: 'cancelFilters' } as const satisfies Record<FilterStep, string>;

/** All jobs of the company. */
export const JobList = observer(function JobList() {
  const stage = useHiringStage();
  const jobs = useController(() => new Jobs(stage));
  const [actions] = useState(() => new JobActions(stage, () => at.dashboard));
  const { isFull, mayEdit } = stage.rights;
  const open = (job: JobRow) => {
    if (job.phase === jobPhases.draft && mayEdit) return void actions.edit(job);
    listEvents.open(job, jobs.shown);
    void stage.open('job', job.id);
  };
  const openPreferences = () => {
    listEvents.openPreferences(jobs.shown);
    openDrawer('vandrel.app.candidatemanagement.drawers.preferences', { caid: stage.company!.caid });
  };
  const add = <QelButton kind="primary" text="hiring.add" autoId="hiring.add" onClick={() => void actions.write()} />;
  return (
    <ActionsContext value={actions}>
      <HiringHeader
        titleKey="hiring.title"
        actions={
          <>
            <QelButton text="candidates.search" icon="quon-g-app-glyph-search" onClick={() => void stage.open('search')} />
            {isFull && <QelButton text="hiring.preferences" icon="quon-g-app-glyph-settings" onClick={openPreferences} />}
            {isFull && add}
          </>
        }
        onBack={() => listEvents.leave(jobs.shown)}
      />
      <FailedAction actions={actions} />
      <QelList
        list={jobs.list}
        label="hiring.jobs"
        className="hiring-jobs"
        autoId="hiring.jobs"
        onOpen={open}
        card={(row) => <JobCard row={row} />}
        tools={
          <>
            <QelFilterDialog
              filters={jobs.list.filters}
              names={['status', 'place']}
              onUse={(step) => listEvents[steps[step]](jobs.shown)}
            />
            <StatusTip onOpen={(said) => listEvents.explainStatus(said, jobs.shown)} />
          </>
        }
        empty={
          <QelEmptyStateMessage icon="quon-g-app-glyph-hiring" title="hiring.none" description={isFull ? 'hiring.noneText' : undefined}>
            {isFull && add}
          </QelEmptyStateMessage>
        }
      />
      {isFull && (
        // They load beside the jobs, and stand below them once there are some.
        <div hidden={jobs.list.isNew}>
          <HiringTiles>
            <JobPortalCard />
          </HiringTiles>
        </div>
      )}
    </ActionsContext>
  );
});

/** What the statuses mean. */
function StatusTip({ onOpen }: { onOpen(said: string): void }) {
  const text = useText<Key>();
  const lines = Object.values(statusTexts).map((status) => `${text(status)}: ${text(`${status}.text`)}`);
  return <Explained lines={lines} onOpen={onOpen} />;
}
