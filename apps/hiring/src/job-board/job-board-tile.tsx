import { openDrawer } from '@vandrel/framework/drawers';
import { onBroadcast } from '@vandrel/framework/eventing';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useTile } from '@vandrel/framework/tile';
import { offeredBoard } from './board';
import { Board } from './job-board';
import { JOBS_CHANGED } from './jobs-service';
import type { Key } from './texts/en';

/** On the administrators’ dashboard: its jobs open over it. */
export function JobBoardTile() {
  const text = useText<Key>();
  const { company } = usePlace();
  const board = useTile({
    load: async (of) => (await offeredBoard(of)) ?? undefined,
    onChange: (changed) => onBroadcast(JOBS_CHANGED, changed),
  });
  if (!board || !company) return null;
  const openJobs = () => openDrawer('vandrel.app.humanresources.drawers.pjPostedJobsDrawer', undefined);
  return (
    <QelCard header={text('jobs.board')}>
      <Board title="jobs.toDashboard" board={board} company={company} openJobs={openJobs} />
    </QelCard>
  );
}
