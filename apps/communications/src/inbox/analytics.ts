import { startMeasure } from '@vandrel/framework/measured';

const steps = {
  loadMessages: 'Load Messages Stage',
  deleteMessages: 'Bulk Delete Messages',
  loadNotifications: 'Load Notifications Stage',
  dismissUpdates: 'Bulk Action Updates',
  dismissUpdate: 'Single Action Updates',
  finishTodo: 'Single Action Todos',
  loadTodosTile: 'Landing Todos Tile',
};

/**
 * Measures how long `work` takes and reports it to analytics. `tagOf` returns the tag for the
 * result. Failures aren't reported.
 */
export async function measureStep<T>(
  step: keyof typeof steps,
  work: () => Promise<T>,
  tagOf: (answer: T) => string = () => step,
): Promise<T> {
  const stop = startMeasure(steps[step], { category: 'Custom Tasks' });
  let tag = '';
  try {
    const answer = await work();
    tag = tagOf(answer);
    return answer;
  } finally {
    stop({ tags: ['inappcommunication', tag] });
  }
}
