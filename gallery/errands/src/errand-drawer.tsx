import './errands.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { usePlace } from '@vandrel/framework/place';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { observer } from 'mobx-react-lite';
import { type Errand, errandService } from './remote';
import type { Key } from './texts/en';

const blank: Errand = { title: '', due: '', note: '', done: false };

function errandDrawer(caid: string) {
  const all = () => errandService.all({ caid });
  const added = new WrittenOnce<Errand, Errand | undefined>({
    create: (errand, requestId) => errandService.save({ caid }, { ...errand, requestId }),
    find: all,
    isIt: ({ title, due }, errand) => title === errand.title.trim() && due === errand.due,
    change: ({ id }, errand) => errandService.save({ caid }, { ...errand, id }),
  });
  return new EditDrawer({
    open: ({ errand }: { errand?: Errand }) => ({ ...blank, ...errand }),
    now: async ({ errand }) => {
      if (!errand) return undefined;
      const present = (await all()).find(({ id }) => id === errand.id);
      if (!present) throw objection('errands.gone');
      return { ...blank, ...present };
    },
    save: (errand) => (errand.id ? errandService.save({ caid }, errand) : added.save(errand)),
    toast: 'errands.saved',
  });
}

export const ErrandDrawer = observer(function ErrandDrawer() {
  const text = useText<Key>();
  const caid = usePlace().company?.caid ?? '';
  const edit = useController(() => errandDrawer(caid));
  const isNew = !edit.value?.id;
  const remove = async () => {
    const question = new VandrelMessageConfirmDelete(undefined, 'errands.deleteText', 'errands.deleteHeader', edit.value?.title);
    if (await agreed(question)) await edit.send((errand) => errandService.remove({ caid }, errand), 'errands.deleted');
  };
  return (
    <EditFrame
      edit={edit}
      title={text(isNew ? 'errands.add' : 'errands.edit')}
      actions={!isNew && <QelButton kind="tertiary" destructive text="qel.core.label.delete" onClick={() => void remove()} />}
    >
      {({ assignee }) => (
        <>
          <QelField {...edit.field('title')} label={text('errands.field.title')} required error={text('errands.field.titleMissing')} />
          <QelField
            {...edit.field('due')}
            type="date"
            label={text('errands.field.due')}
            required
            error={text('errands.field.dueMissing')}
          />
          <div className="errands-assignee">
            <span>
              <strong>{text('errands.field.assignee')}</strong>
              {assignee?.name ?? text('errands.nobody')}
            </span>
            <QelButton text={text('errands.choose')} onClick={() => edit.ask('vandrel.app.errands.drawer.assignee', { assignee })} />
          </div>
          <QelField {...edit.field('note')} rows={3} label={text('errands.field.note')} />
          <QelCheck {...edit.field('done')} label={text('errands.field.done')} />
        </>
      )}
    </EditFrame>
  );
});
