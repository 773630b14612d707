import { Tracker } from '@vandrel/framework/tracking';
import type { WorkerResource } from '@vandrel/people/records';
import { countBy } from 'es-toolkit';
import type { TrainingsView } from './trainings';

/**
 * Returns a summary for analytics, such as "1 Completed, 2 Overdue". Trainings without a due date
 * aren't counted, unless they are completed.
 */
export function statusSummary(
  { trainings }: Pick<TrainingsView, 'trainings'>,
  now = Date.now(),
): string {
  if (trainings.length === 0) return 'None';
  const groups = countBy(trainings, ({ state, dueDate }) => {
    if (state === 'complete') return 'Completed';
    if (!dueDate) return '';
    return Date.parse(dueDate) < now ? 'Overdue' : 'Upcoming';
  });
  return Object.entries(groups)
    .filter(([group]) => group)
    .sort()
    .map(([group, count]) => `${count} ${group}`)
    .join(', ');
}

function shownIn({ noTrainings, allTrainingsCompleted }: TrainingsView): string {
  if (noTrainings) return 'No trainings displayed';
  return allTrainingsCompleted ? 'All Training completed' : 'Deadlines Displayed';
}

/** Reports to analytics that a person's trainings are visible. It never rejects. */
export async function trackTileLoaded(
  weid: string,
  workerPromise: Promise<{ worker?: WorkerResource } | undefined>,
  view: TrainingsView,
): Promise<void> {
  const { worker } = (await workerPromise.catch(() => undefined)) ?? {};
  Tracker.events.fire('Training Tile', {
    action: 'Asset Load',
    dimension5: 'PPL:2318:20230426',
    dimension73: worker?.currentStatus?.statusType,
    dimension147: shownIn(view),
    dimension154: statusSummary(view),
    dimension167: weid,
    dimension186:
      (worker?.workerType ?? 'EMPLOYEE') === 'EMPLOYEE' ? 'Employee' : 'Independent contractor',
  });
}
