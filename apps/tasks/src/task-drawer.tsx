import './tasks.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { form, messages, TaskDrawerController } from './task-drawer-controller';
import type { Key } from './texts/en';

export const TaskDrawer = observer(function TaskDrawer() {
  const text = useText<Key>();
  const editor = useController(() => new TaskDrawerController());
  const { task } = editor;
  const actions = (
    <>
      {task.id && (
        <ZrtButton data-variant="tertiary" data-destructive className="tasks-delete" onClick={editor.remove}>
          {text('tasks.delete')}
        </ZrtButton>
      )}
      <ZrtButton data-variant="tertiary" onClick={() => void editor.drawer.close('cancel')}>
        {text('tasks.cancel')}
      </ZrtButton>
      <ZrtButton data-variant="primary" type="submit" form={form} aria-busy={editor.isSaving}>
        {text('tasks.save')}
      </ZrtButton>
    </>
  );
  return (
    <DrawerFrame title={text(task.id ? 'tasks.edit' : 'tasks.add')} actions={actions}>
      <QelMessages id={messages} />
      <QelForm id={form} className="tasks-form" onSubmit={editor.save}>
        <ZrtInputContainer>
          <label slot="label" htmlFor="task-title" className="required">
            {text('tasks.field.title')}
          </label>
          <input
            id="task-title"
            name="title"
            required
            data-autofocus
            value={task.title}
            onChange={({ target }) => editor.change({ title: target.value })}
          />
        </ZrtInputContainer>
        <ZrtInputContainer>
          <label slot="label" htmlFor="task-due" className="required">
            {text('tasks.field.due')}
          </label>
          <input
            id="task-due"
            name="due"
            type="date"
            required
            value={task.due}
            onChange={({ target }) => editor.change({ due: target.value })}
          />
        </ZrtInputContainer>
        <div className="tasks-assignee">
          <span>
            <strong>{text('tasks.field.assignee')}</strong>
            {task.assignee?.name ?? text('tasks.nobody')}
          </span>
          <ZrtButton onClick={editor.chooseAssignee}>{text('tasks.choose')}</ZrtButton>
        </div>
        <ZrtInputContainer>
          <label slot="label" htmlFor="task-note">
            {text('tasks.field.note')}
          </label>
          <textarea
            id="task-note"
            name="note"
            rows={3}
            value={task.note}
            onChange={({ target }) => editor.change({ note: target.value })}
          />
        </ZrtInputContainer>
        <label className="tasks-done">
          <input name="done" type="checkbox" checked={task.done} onChange={({ target }) => editor.change({ done: target.checked })} />
          {text('tasks.field.done')}
        </label>
      </QelForm>
    </DrawerFrame>
  );
});
