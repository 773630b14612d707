import type { BatchEntry } from '@vandrel/framework/batch';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { uploadFault } from '@vandrel/framework/upload';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import type { Key } from '../texts/en';

/** A file to upload. A retry sends the same `requestId`, so that the file isn't saved twice. */
export interface PickedFile {
  file: File;
  requestId: string;
}

interface FileRowProps {
  entry: BatchEntry<PickedFile>;
  onRemove(file: PickedFile): void;
}

export function FileRow({ entry: { item, state, error }, onRemove }: FileRowProps) {
  const text = useText<Key>();
  const failedToUpload = state === 'refused' || state === 'unknown';
  const fault = uploadFault(error);
  const outcome = state === 'unknown' && !fault ? 'unknown' : 'failed';
  return (
    <ZrtFile icon={extensionOf(item.file.name)} aria-invalid={failedToUpload}>
      <span slot="caption">{item.file.name}</span>
      {state === 'sending' && <ZrtBusyIndicator slot="end" busy />}
      {state === 'done' && (
        <span slot="description" role="status">
          {text('candidate.files.there')}
        </span>
      )}
      {(state === 'waiting' || failedToUpload) && (
        <IconButton
          slot="wrapping-end"
          icon="cross-close"
          label={text('candidate.files.remove', item.file.name)}
          onClick={() => onRemove(item)}
        />
      )}
      {failedToUpload && (
        <div slot="error">
          <QelAlert
            status="ERROR"
            header={`candidate.files.${outcome}`}
            text={fault ? `qel.core.upload.${fault}` : `candidate.files.${outcome}Text`}
          />
        </div>
      )}
    </ZrtFile>
  );
}
