import { openDrawer } from '@vandrel/framework/drawers';
import { QelCard } from '@vandrel/framework/kit/card';
import { usePlace } from '@vandrel/framework/place';
import { useTile } from '@vandrel/framework/tile';
import { loadJobBoardStatus } from './board';
import { JobBoardSummary } from './job-board';
import { JOBS_CHANGED } from './job-board-service';

/** The job board's tile on the administrators' dashboard. The jobs open in a drawer. */
export function JobBoardTile() {
  const { company } = usePlace();
  const board = useTile({
    load: async (client) => {
      const status = await loadJobBoardStatus(client);
      return status ?? undefined;
    },
    follows: JOBS_CHANGED,
  });
  if (!board || !company) return null;
  const openJobs = () =>
    openDrawer('vandrel.app.humanresources.drawers.pjPostedJobsDrawer', undefined);
  return (
    <QelCard header="jobs.board">
      <JobBoardSummary
        title="jobs.toDashboard"
        board={board}
        company={company}
        openJobs={openJobs}
      />
    </QelCard>
  );
}
