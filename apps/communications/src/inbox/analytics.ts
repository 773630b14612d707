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

/** Reports how long it takes. `tagOf`: what has come of it; of a failure, nothing. */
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
