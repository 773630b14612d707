import { useText } from '@vandrel/framework/locale';
import type { TaskData } from './task-context';
import type { Key } from './texts/en';

/** "and 2 others", after the name of the first who wants a shift. */
export function AndOthers({ task: { others = 0 } }: { task: TaskData }) {
  const text = useText<Key>();
  return others > 0 && text(`vandrel.app.time.admin.tasks.and${others === 1 ? 'One' : 'Others'}`, others);
}
