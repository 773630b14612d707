import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { workerTasks } from '@vandrel/people/tasks';
import { openFirstTasks } from '../data/first-tasks';
import type { Key } from '../texts/en';
import { canOpen, isDone, ownTasks } from './own-tasks';

/**
 * A link to the tasks of a new employee. It is hidden if no task is left that they can do in the
 * portal.
 */
export function FirstTasksTile() {
  const text = useText<Key>();
  const openCount = useTile({
    load: async ({ caid }) => {
      const { tasks } = await ownTasks(caid);
      const openTasks = tasks.filter((task) => canOpen(task) && !isDone(task));
      return openTasks.length || undefined;
    },
    onChange: (changed) => workerTasks.onChange(changed),
  });
  if (!openCount) return null;
  return (
    <QelCard
      header="documents.tasks.title"
      description={text(
        openCount === 1 ? 'documents.tasks.leftOne' : 'documents.tasks.left',
        openCount,
      )}
      actions={<QelButton kind="primary" text="documents.tasks.open" onClick={openFirstTasks} />}
    />
  );
}
