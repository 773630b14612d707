import './tasks.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { usePlace } from '@vandrel/framework/place';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { observer } from 'mobx-react-lite';
import { type Task, taskService } from './remote';
import type { Key } from './texts/en';

const blank: Task = { title: '', due: '', note: '', done: false };

function taskDrawer(caid: string) {
  const all = () => taskService.all({ caid });
  const added = new WrittenOnce<Task, Task | undefined>({
    create: (task, requestId) => taskService.save({ caid }, { ...task, requestId }),
    find: all,
    isIt: ({ title, due }, task) => title === task.title.trim() && due === task.due,
    change: ({ id }, task) => taskService.save({ caid }, { ...task, id }),
  });
  return new EditDrawer({
    open: ({ task }: { task?: Task }) => ({ ...blank, ...task }),
    now: async ({ task }) => {
      const present = task && (await all()).find(({ id }) => id === task.id);
      return present && { ...blank, ...present };
    },
    save: (task) => (task.id ? taskService.save({ caid }, task) : added.save(task)),
    toast: 'tasks.saved',
  });
}

export const TaskDrawer = observer(function TaskDrawer() {
  const text = useText<Key>();
  const caid = usePlace().company?.caid ?? '';
  const edit = useController(() => taskDrawer(caid));
  const isNew = !edit.value?.id;
  const remove = async () => {
    const question = new VandrelMessageConfirmDelete(undefined, 'tasks.deleteText', 'tasks.deleteHeader', edit.value?.title);
    if (await agreed(question)) await edit.send((task) => taskService.remove({ caid }, task), 'tasks.deleted');
  };
  return (
    <EditFrame
      edit={edit}
      title={text(isNew ? 'tasks.add' : 'tasks.edit')}
      actions={!isNew && <QelButton kind="tertiary" destructive text="qel.core.label.delete" onClick={() => void remove()} />}
    >
      {({ assignee }) => (
        <>
          <QelField {...edit.field('title')} label={text('tasks.field.title')} required error={text('tasks.field.titleMissing')} />
          <QelField {...edit.field('due')} type="date" label={text('tasks.field.due')} required error={text('tasks.field.dueMissing')} />
          <div className="tasks-assignee">
            <span>
              <strong>{text('tasks.field.assignee')}</strong>
              {assignee?.name ?? text('tasks.nobody')}
            </span>
            <QelButton text={text('tasks.choose')} onClick={() => edit.ask('vandrel.app.tasks.drawer.assignee', { assignee })} />
          </div>
          <QelField {...edit.field('note')} rows={3} label={text('tasks.field.note')} />
          <QelCheck {...edit.field('done')} label={text('tasks.field.done')} />
        </>
      )}
    </EditFrame>
  );
});
