import './errands.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { useCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import {
  deleteErrand,
  type Errand,
  type ErrandForm,
  errandService,
  findErrand,
} from './errand-service';
import type { Key } from './texts/en';

export interface ErrandContext {
  /** The errand to edit. Missing for a new one. */
  errand?: Errand;
}

/** Adds the fields that the service leaves out if they are empty. */
const formOf = (errand?: Errand): ErrandForm => ({
  title: '',
  due: '',
  note: '',
  done: false,
  ...errand,
});

function errandDrawer(caid: string) {
  const update = ({ id }: Errand, form: ErrandForm) => errandService.update({ caid, id }, form);
  // Creates an errand only once, even if a response is lost and the user saves again.
  const creation = new IdempotentSave<ErrandForm, Errand | undefined>({
    create: (form, requestId) => errandService.add({ caid }, { ...form, requestId }),
    find: () => errandService.all({ caid }),
    isIt: ({ title, due }, form) => title === form.title.trim() && due === form.due,
    change: update,
  });
  return new EditDrawer<ErrandForm, ErrandContext>({
    open: ({ errand }) => formOf(errand),
    // Loads the current errand, because a colleague may have changed or deleted it since it was
    // opened.
    loadCurrent: async ({ errand }) => {
      if (!errand) return undefined;
      const present = await findErrand(caid, errand);
      if (!present) throw objection('errands.gone');
      return formOf(present);
    },
    save: (form, { errand }) => (errand ? update(errand, form) : creation.save(form)),
    toast: 'errands.saved',
  });
}

export const ErrandDrawer = observer(function ErrandDrawer() {
  const text = useText<Key>();
  const { caid } = useCompany();
  const edit = useController(() => errandDrawer(caid));
  const { errand } = edit.context ?? {};
  const remove = async (errand: Errand) => {
    const question = {
      header: 'errands.deleteHeader',
      text: 'errands.deleteText',
      args: errand.title,
    };
    const isConfirmed = await agreedToDelete(question);
    if (isConfirmed)
      await edit.send(() => deleteErrand(caid, errand), { toast: 'errands.deleted' });
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title={errand ? 'errands.edit' : 'errands.add'}
      actions={
        errand && (
          <QelButton
            kind="tertiary"
            destructive
            text="qel.core.label.delete"
            onClick={() => void remove(errand)}
          />
        )
      }
    >
      {({ assignee }) => (
        <>
          <QelField
            {...edit.field('title')}
            label="errands.field.title"
            required
            error="errands.field.titleMissing"
          />
          <QelField
            {...edit.field('due')}
            type="date"
            label="errands.field.due"
            required
            error="errands.field.dueMissing"
          />
          <div className="errands-assignee">
            <span>
              <strong>{text('errands.field.assignee')}</strong>
              {assignee?.name ?? text('errands.nobody')}
            </span>
            <QelButton
              text="errands.choose"
              onClick={() => edit.openDrawer('vandrel.app.errands.drawer.assignee', { assignee })}
            />
          </div>
          <QelField {...edit.field('note')} rows={3} label="errands.field.note" />
          <QelCheck {...edit.field('done')} label="errands.field.done" />
        </>
      )}
    </EditDrawerFrame>
  );
});
