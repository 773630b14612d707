import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { ToastFactory } from '@vandrel/framework/toasts';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { validateSearchCriteria } from '../criteria';
import { useManager } from '../manager-context';
import type { Key } from '../texts/en';

export interface EditedFilter {
  /** Of one that is there already. */
  id?: string;
  filterName: string;
  isDefault: boolean;
}

const form = 'vandrel.payroll.statusManager.savedFilter';
const longestName = 60;

/** Keeps what is chosen below it, under a name. */
export const SaveFilterForm = observer(function SaveFilterForm({ edited, onEnd }: { edited: EditedFilter; onEnd(): void }) {
  const text = useText<Key>();
  const manager = useManager();
  // Saved once more after a failure, it is still the same filter.
  const [id] = useState(() => edited.id ?? crypto.randomUUID());
  const [name, setName] = useState(edited.filterName);
  const [isDefault, setIsDefault] = useState(edited.isDefault);
  const [work, setWork] = useState<'saving' | 'deleting'>();
  const [failure, setFailure] = useState<unknown>();
  const [wasTried, setWasTried] = useState(false);
  const faults = wasTried ? validateSearchCriteria(manager.criteria) : [];

  const run = async (kind: 'saving' | 'deleting', change: () => Promise<void>) => {
    setWork(kind);
    setFailure(undefined);
    try {
      await change();
      onEnd();
    } catch (error) {
      setFailure(error);
      setWork(undefined);
    }
  };
  const save = () => {
    setWasTried(true);
    if (validateSearchCriteria(manager.criteria).length > 0) return undefined;
    return run('saving', async () => {
      await manager.saveFilter(id, name.trim(), isDefault);
      manager.search('saved filter');
      void inject(ToastFactory).showSimpleToast('psm.filterSaved' satisfies Key);
    });
  };
  const remove = async () => {
    const question = new VandrelMessageConfirmDelete(undefined, 'psm.deleteFilterText', text('psm.deleteFilter', edited.filterName));
    const { value } = await inject(INotificationService).displaySingleMessage({ message: question });
    if (value === VandrelMessageConfirmDelete.DELETE) await run('deleting', () => manager.deleteFilter(id));
  };
  const cancel = () => {
    manager.list.filters.cancel();
    onEnd();
  };
  return (
    <QelForm id={form} className="psm-save" onSubmit={save}>
      {failure !== undefined && <Failure error={failure} />}
      <QelField name="filterName" label="psm.filterName" required error="psm.filterNameMissing" value={name} onChange={setName}>
        {(control) => <input {...control} maxLength={longestName} />}
      </QelField>
      <QelCheck name="isDefault" label="psm.isDefault" value={isDefault} onChange={setIsDefault} />
      {faults.length > 0 && (
        <ZrtFormError role="alert">
          {faults.map((fault) => (
            <p key={fault}>{text(fault as Key)}</p>
          ))}
        </ZrtFormError>
      )}
      <div className="psm-save-foot">
        <QelButton kind="primary" type="submit" text="psm.saveFilter" loading={work === 'saving'} waiting={work === 'deleting'} />
        <QelButton kind="tertiary" text="psm.cancel" waiting={work !== undefined} onClick={cancel} />
        {edited.id && (
          <QelButton
            kind="tertiary"
            destructive
            text="qel.core.label.delete"
            loading={work === 'deleting'}
            waiting={work === 'saving'}
            onClick={() => void remove()}
          />
        )}
      </div>
    </QelForm>
  );
});
