import './list.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { type FilterEvent, QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList } from '@vandrel/framework/kit/list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { pageNames } from '../analytics/hiring-analytics';
import { HiringTiles } from '../candidates/tiles/hiring-tiles';
import { jobPhases } from '../codes';
import { ExplanationTooltip } from '../posting/explanation-tooltip';
import { FailedAction } from '../posting/failed-action';
import { JobActions } from '../posting/job-actions';
import { statusTexts } from '../posting/status';
import { JobPortalCard } from '../preferences/portal/portal-card';
import type { JobRow } from '../records';
import { HiringHeader } from '../stage/header';
import { useHiringStage } from '../stage/hiring-stage-controller';
import type { Key } from '../texts/en';
import { ActionsContext, JobCard } from './cells';
import { jobListAnalytics } from './job-list-analytics';
import { JobListController } from './job-list-controller';

/** The analytics method for each use of the filter dialog. */
const filterReports = {
  open: 'openFilters',
  apply: 'applyFilters',
  cancel: 'cancelFilters',
} as const satisfies Record<FilterEvent, string>;

export const JobList = observer(function JobList() {
  const stage = useHiringStage();
  const jobs = useController(() => new JobListController(stage));
  const [actions] = useState(() => new JobActions(stage, () => pageNames.dashboard));
  const { canManage, canEdit } = stage.rights;
  const open = (job: JobRow) => {
    if (job.phase === jobPhases.draft && canEdit) {
      void actions.edit(job);
      return;
    }
    jobListAnalytics.open(job, jobs.visibleJobs);
    void stage.open('job', job.id);
  };
  const openPreferences = () => {
    jobListAnalytics.openPreferences(jobs.visibleJobs);
    openDrawer('vandrel.app.candidatemanagement.drawers.preferences', {
      caid: stage.company!.caid,
    });
  };
  const addButton = (
    <QelButton
      kind="primary"
      text="hiring.add"
      autoId="hiring.add"
      onClick={() => void actions.add()}
    />
  );
  return (
    <ActionsContext value={actions}>
      <HiringHeader
        titleKey="hiring.title"
        actions={
          <>
            <QelButton
              text="candidates.search"
              icon="quon-g-app-glyph-search"
              onClick={() => void stage.open('search')}
            />
            {canManage && (
              <QelButton
                text="hiring.preferences"
                icon="quon-g-app-glyph-settings"
                onClick={openPreferences}
              />
            )}
            {canManage && addButton}
          </>
        }
        onBack={() => jobListAnalytics.leave(jobs.visibleJobs)}
      />
      <FailedAction actions={actions} />
      <QelList
        list={jobs.list}
        label="hiring.jobs"
        className="hiring-jobs"
        autoId="hiring.jobs"
        onOpen={open}
        narrowRow={(row) => <JobCard row={row} />}
        tools={
          <>
            <QelFilterDialog
              filters={jobs.list.filters}
              names={['status', 'place']}
              onUse={(event) => jobListAnalytics[filterReports[event]](jobs.visibleJobs)}
            />
            <StatusTip
              onOpen={(shownText) => jobListAnalytics.explainStatus(shownText, jobs.visibleJobs)}
            />
          </>
        }
        empty={
          <QelEmptyStateMessage
            icon="quon-g-app-glyph-hiring"
            title="hiring.none"
            description={canManage ? 'hiring.noneText' : undefined}
          >
            {canManage && addButton}
          </QelEmptyStateMessage>
        }
      />
      {canManage && (
        // The tiles load together with the jobs, but stay hidden until the list is loaded.
        <div hidden={jobs.list.isNew}>
          <HiringTiles>
            <JobPortalCard />
          </HiringTiles>
        </div>
      )}
    </ActionsContext>
  );
});

/** Explains what each status means. */
function StatusTip({ onOpen }: { onOpen(shownText: string): void }) {
  const text = useText<Key>();
  const lines = Object.values(statusTexts).map((key) => `${text(key)}: ${text(`${key}.text`)}`);
  return <ExplanationTooltip lines={lines} onOpen={onOpen} />;
}
