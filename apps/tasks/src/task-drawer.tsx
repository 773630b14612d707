import './tasks.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { observer } from 'mobx-react-lite';
import type { Task } from './remote';
import { TaskService } from './task-service';
import type { Key } from './texts/en';

const blank: Task = { title: '', due: '', note: '', done: false };

const taskDrawer = () =>
  new EditDrawer({
    open: ({ task }: { task?: Task }) => ({ ...blank, ...task }),
    save: (task) => inject(TaskService).save(task),
    toast: 'tasks.saved',
  });

export const TaskDrawer = observer(function TaskDrawer() {
  const text = useText<Key>();
  const edit = useController(taskDrawer);
  const isNew = !edit.value?.id;
  const remove = async () => {
    const question = new VandrelMessageConfirmDelete(undefined, 'tasks.deleteText', 'tasks.deleteHeader', edit.value?.title);
    if (await agreed(question)) await edit.send((task) => inject(TaskService).remove(task), 'tasks.deleted');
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
