import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { objection } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { validateSearchCriteria } from '../criteria';
import type { StatusManager } from '../status-manager';
import { useStatusManager } from '../status-manager-context';
import type { Key } from '../texts/en';

export interface EditedFilter {
  /** Missing for a new filter. */
  id?: string;
  filterName: string;
  isDefault: boolean;
}

interface SaveFilterFormProps {
  edited: EditedFilter;
  onEnd(): void;
}

const longestName = 60;

function savedFilterForm(manager: StatusManager, { edited, onEnd }: SaveFilterFormProps) {
  // The id is created only once, so that a retry after a failure doesn't save a second filter.
  const { id = crypto.randomUUID(), filterName, isDefault } = edited;
  const edit = new EditForm({
    start: { filterName, isDefault },
    async save(filter) {
      const faults = validateSearchCriteria(manager.criteria);
      if (faults.length > 0) throw objection(faults);
      await manager.saveFilter(id, filter.filterName.trim(), filter.isDefault);
      manager.search('saved filter');
      onEnd();
    },
    toast: 'psm.filterSaved',
  });
  const remove = async () => {
    await manager.deleteFilter(id);
    onEnd();
  };
  return { edit, remove: () => edit.send(remove) };
}

export function SaveFilterForm(props: SaveFilterFormProps) {
  const text = useText<Key>();
  const manager = useStatusManager();
  const { edit, remove } = useController(() => savedFilterForm(manager, props));
  const { id, filterName } = props.edited;
  const askToRemove = async () => {
    const isConfirmed = await agreedToDelete({
      header: text('psm.deleteFilter', filterName),
      text: 'psm.deleteFilterText',
    });
    if (isConfirmed) await remove();
  };
  const cancel = () => {
    manager.list.filters.cancel();
    props.onEnd();
  };
  const actions = (
    <>
      {id && (
        <QelButton
          kind="tertiary"
          destructive
          text="qel.core.label.delete"
          onClick={() => void askToRemove()}
        />
      )}
      <QelButton kind="tertiary" text="psm.cancel" onClick={cancel} />
    </>
  );
  return (
    <div className="psm-save">
      <EditFields edit={edit} save="psm.saveFilter" actions={actions}>
        {() => (
          <>
            <QelField
              {...edit.field('filterName')}
              label="psm.filterName"
              required
              error="psm.filterNameMissing"
            >
              {(control) => <input {...control} maxLength={longestName} />}
            </QelField>
            <QelCheck {...edit.field('isDefault')} label="psm.isDefault" />
          </>
        )}
      </EditFields>
    </div>
  );
}
