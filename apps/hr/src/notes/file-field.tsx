import './notes.css';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { type AttachedFile, hasVirus, isNewFile } from './files';
import type { Key } from './texts/en';

interface FileFieldProps {
  value: AttachedFile | undefined;
  /** Opens the drawer in which the user chooses a file. */
  onAdd(): void;
  onRemove(file: AttachedFile): void;
  /** Downloads a saved file. Missing if it can't be downloaded. */
  onDownload?(): void;
}

export function FileField({ value, onAdd, onRemove, onDownload }: FileFieldProps) {
  const text = useText<Key>();
  const isInfected = value !== undefined && hasVirus(value);
  return (
    <fieldset className="notes-group">
      <legend>{text('notes.file')}</legend>
      {value ? (
        <ZrtFile icon={extensionOf(value.name)}>
          <span slot="caption">
            {onDownload && !isNewFile(value) && !isInfected ? (
              <QelButton kind="tertiary" size="small" text={value.name} onClick={onDownload} />
            ) : (
              value.name
            )}
          </span>
          <IconButton
            slot="end"
            icon="cross-close"
            label={text('notes.file.remove', value.name)}
            onClick={() => onRemove(value)}
          />
        </ZrtFile>
      ) : (
        <QelButton
          size="small"
          icon="attachment-file"
          text="vandrel.app.humanresources.hrLog.addDocument"
          onClick={onAdd}
        />
      )}
      {isInfected && <QelAlert status="ERROR" text="notes.file.infected" />}
    </fieldset>
  );
}
