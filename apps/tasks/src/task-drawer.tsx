import './tasks.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { form, messages, TaskDrawerController } from './task-drawer-controller';
import type { Key } from './texts/en';

export const TaskDrawer = observer(function TaskDrawer() {
  const text = useText<Key>();
  const editor = useController(() => new TaskDrawerController());
  const { task, change } = editor;
  const actions = (
    <>
      {task.id && <QelButton kind="tertiary" destructive text="qel.core.label.delete" className="tasks-delete" onClick={editor.remove} />}
      <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => void editor.drawer.close('cancel')} />
      <QelButton kind="primary" text="qel.core.label.save" type="submit" form={form} loading={editor.isSaving} />
    </>
  );
  return (
    <DrawerFrame title={text(task.id ? 'tasks.edit' : 'tasks.add')} actions={actions}>
      <QelMessages id={messages} />
      <QelForm id={form} className="tasks-form" onSubmit={editor.save}>
        <QelField name="title" label={text('tasks.field.title')} required error={text('tasks.field.titleMissing')}>
          {(control) => <input {...control} data-autofocus value={task.title} onChange={({ target }) => change({ title: target.value })} />}
        </QelField>
        <QelField name="due" label={text('tasks.field.due')} required error={text('tasks.field.dueMissing')}>
          {(control) => <input {...control} type="date" value={task.due} onChange={({ target }) => change({ due: target.value })} />}
        </QelField>
        <div className="tasks-assignee">
          <span>
            <strong>{text('tasks.field.assignee')}</strong>
            {task.assignee?.name ?? text('tasks.nobody')}
          </span>
          <QelButton text={text('tasks.choose')} onClick={editor.chooseAssignee} />
        </div>
        <QelField name="note" label={text('tasks.field.note')}>
          {(control) => <textarea {...control} rows={3} value={task.note} onChange={({ target }) => change({ note: target.value })} />}
        </QelField>
        <label className="tasks-done">
          <input name="done" type="checkbox" checked={task.done} onChange={({ target }) => change({ done: target.checked })} />
          {text('tasks.field.done')}
        </label>
      </QelForm>
    </DrawerFrame>
  );
});
