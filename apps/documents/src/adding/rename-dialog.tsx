import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { longestName } from '../data/name';
import type { Key } from '../texts/en';

export interface Renaming {
  baseName: string;
  extension: string;
  faultOf(baseName: string): Key | undefined;
  onRename(baseName: string): void;
}

export const openRenameDialog = (data: Renaming) =>
  void openDialog(RenameDialog, data, { width: 480 });

const renameForm = ({ data: { baseName, onRename }, hide }: DialogProps<Renaming>) =>
  new EditForm({
    start: { baseName },
    save(next) {
      onRename(next.baseName.trim());
      hide();
    },
  });

const idOf = (part: string) => `vandrel.app.docmanagement.renamedialog.${part}`;

const RenameDialog = observer(function RenameDialog(props: DialogProps<Renaming>) {
  const { baseName, extension, faultOf } = props.data;
  const edit = useController(() => renameForm(props));
  const newName = edit.value.baseName.trim();
  const fault = newName === baseName ? undefined : faultOf(newName);
  useEffect(() => {
    // The error is shown while the user types. The save button is disabled then, so pressing it
    // can't show the error.
    if (fault) inject(FormManager).checkForm(edit.formId);
  }, [edit, fault]);
  return (
    <EditDialog
      edit={edit}
      title="documents.rename.title"
      autoId={idOf('title')}
      ids={{ save: idOf('button.save'), cancel: idOf('button.cancel') }}
      canSave={newName !== baseName && !fault}
      onCancel={props.cancel}
    >
      {() => (
        <QelField
          {...edit.field('baseName')}
          label="documents.name"
          required
          error={fault ?? 'documents.fileName.missing'}
          isWrong={fault !== undefined}
        >
          {(control) => (
            <>
              <input {...control} maxLength={longestName} data-vndlautoid={idOf('textinput')} />
              {extension && <span slot="end">.{extension}</span>}
              <ZrtCharcount slot="end" max={longestName} />
            </>
          )}
        </QelField>
      )}
    </EditDialog>
  );
});
