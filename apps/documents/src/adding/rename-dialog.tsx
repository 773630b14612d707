import { useController } from '@vandrel/framework/controller';
import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { EditFields, SaveButton } from '@vandrel/framework/kit/edit-fields';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { observer } from 'mobx-react-lite';
import { longestName } from '../data/name';
import { CheckedInput } from '../parts/checked-input';
import type { Key } from '../texts/en';

export interface Renaming {
  baseName: string;
  extension: string;
  /** What speaks against a name. */
  faultOf(baseName: string): Key | undefined;
  onRename(baseName: string): void;
}

export const rename = (data: Renaming) =>
  void inject(IVandrelDialogService).open({ view: RenameDialog, data, width: 480, closeByEscape: true });

const renaming = ({ data: { baseName, onRename }, hide }: DialogProps<Renaming>) =>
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
  const text = useText<Key>();
  const edit = useController(() => renaming(props));
  return (
    <DialogFrame
      title={text('documents.rename.title')}
      autoId={idOf('title')}
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" autoId={idOf('button.cancel')} onClick={() => props.cancel()} />
          <SaveButton
            edit={edit}
            text="qel.core.label.save"
            disabled={edit.value.baseName.trim() === baseName}
            autoId={idOf('button.save')}
          />
        </>
      }
    >
      <EditFields edit={edit}>
        {({ baseName: next }) => {
          const fault = next.trim() === baseName ? undefined : faultOf(next.trim());
          return (
            <QelField {...edit.field('baseName')} label="documents.name" required error={fault ?? 'documents.fileName.missing'}>
              {(control) => (
                <>
                  <CheckedInput {...control} fault={fault} maxLength={longestName} data-vndlautoid={idOf('textinput')} />
                  {extension && <span slot="end">.{extension}</span>}
                  <ZrtCharcount slot="end" max={longestName} />
                </>
              )}
            </QelField>
          );
        }}
      </EditFields>
    </DialogFrame>
  );
});
