import { Action } from '@vandrel/framework/action';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Key } from '../texts/en';
import type { AddressImport } from './address-import';
import { useAddressImport } from './import-context';
import type { Upload } from './uploads';

function removeQuestion(name: string): VandrelMessage {
  const text: Key = 'company.imports.removeText';
  const header: Key = 'company.imports.removeHeader';
  const actions = [
    { actionId: 'BACK', actionName: 'qel.core.label.back', isDefault: false },
    { actionId: 'REMOVE', actionName: 'company.imports.remove', isDefault: true },
  ];
  return new VandrelMessage(undefined, text, 'WARNING', actions, header, name);
}

const actionsOf = (importing: AddressImport, upload: Upload) => ({
  publishing: new Action(() => importing.publish(upload), { id: '', about: upload.file.name }),
  removing: new Action(
    async () => {
      const { caid, uploads } = importing;
      if (!upload.document) {
        await uploads.remove(caid, upload);
        return;
      }
      const isConfirmed = await agreed(removeQuestion(upload.file.name));
      if (!isConfirmed) return;
      await uploads.remove(caid, upload);
      await toast('company.imports.removed');
    },
    { id: '', about: upload.file.name },
  ),
});

/** A chosen file. The user can import it or see why this isn't possible. */
export const UploadRow = observer(function UploadRow({ upload }: { upload: Upload }) {
  const text = useText<Key>();
  const importing = useAddressImport();
  const [{ publishing, removing }] = useState(() => actionsOf(importing, upload));
  const { file, state, errors, document } = upload;
  const name = document?.fileName ?? file.name;
  const start = () => {
    if (document!.mappingApplied) void publishing.run();
    else importing.openMapping(document!);
  };
  return (
    <ZrtFile
      icon={extensionOf(file.name)}
      aria-invalid={state === 'refused'}
      aria-busy={state === 'sending'}
    >
      {state === 'sending' && (
        <ZrtBusyIndicator slot="start" busy>
          <span slot="busy">{text('company.imports.sending')}</span>
        </ZrtBusyIndicator>
      )}
      <span slot="caption">{name}</span>
      {document && (
        <span slot="wrapping-end">
          <QelButton
            kind="primary"
            size="small"
            text="company.imports.start"
            loading={publishing.isRunning}
            onClick={start}
          />
        </span>
      )}
      <IconButton
        slot="end"
        icon="cross-close"
        label={`${text('company.imports.remove')}: ${name}`}
        {...autoIdProps('removeFileButton')}
        disabled={publishing.isRunning || removing.isRunning}
        onClick={() => void removing.run()}
      />
      {errors.length > 0 && (
        <div slot="error">
          {errors.map(({ caption, message, args }) => (
            <QelAlert key={message} status="ERROR" header={caption} text={message} args={args} />
          ))}
        </div>
      )}
    </ZrtFile>
  );
});
