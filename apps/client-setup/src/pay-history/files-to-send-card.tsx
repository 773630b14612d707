import { today } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { observer } from 'mobx-react-lite';
import type { FileUpload } from './file-upload';
import { allowedExtensions, longestName, maxUploadBytes } from './history-service';
import { checkPickedFiles, mostFiles, type PickedFault } from './picked-files';
import type { Key } from './texts/en';

const megabyte = 1024 * 1024;
const accept = allowedExtensions.map((extension) => `.${extension}`).join();

interface FilesToSendCardProps {
  upload: FileUpload;
  /** True if the files contain an insurance policy. */
  hasPolicy: boolean;
  files: readonly File[];
  namesInUse: readonly string[];
}

export const FilesToSendCard = observer(function FilesToSendCard({
  upload,
  hasPolicy,
  files,
  namesInUse,
}: FilesToSendCardProps) {
  const text = useText<Key>();
  const faults = checkPickedFiles(files, namesInUse);
  return (
    <QelCard
      header="setup.files.send"
      autoId="vandrel.cso.priorPayroll.upload"
      className="setup-upload"
    >
      <QelFilePicker
        multiple
        takesAll
        label="setup.files.pick"
        accept={accept}
        // A file picked during the upload would look as if it had been sent.
        disabled={upload.edit.isSending}
        onFiles={(picked) => upload.edit.change({ files: [...files, ...picked] })}
      />
      <p className="setup-hint">
        {text('setup.files.limits', mostFiles, maxUploadBytes / megabyte)}
      </p>
      {files.length > 0 && (
        <ul className="setup-files">
          {files.map((file, index) => (
            <li key={`${index} ${file.name}`}>
              <PickedFileRow
                file={file}
                faults={faults[index]!}
                failure={upload.failureOf(file)}
                onRemove={() => upload.remove(file)}
              />
            </li>
          ))}
        </ul>
      )}
      {hasPolicy && (
        <DayField
          {...upload.edit.field('policyEndDate')}
          label="setup.files.policyEnd"
          required
          min={today()}
        />
      )}
      {files.length > 0 && (
        <QelButton
          kind="primary"
          type="submit"
          text="setup.files.upload"
          loading={upload.edit.isSending}
          disabled={faults.some(({ length }) => length > 0)}
        />
      )}
    </QelCard>
  );
});

interface PickedFileRowProps {
  file: File;
  faults: readonly PickedFault[];
  /** The error text if the file couldn't be uploaded. */
  failure: string | undefined;
  onRemove(): void;
}

function PickedFileRow({ file, faults, failure, onRemove }: PickedFileRowProps) {
  const text = useText<Key>();
  const errors: Key[] = faults.map((fault) => `setup.files.${fault}` as const);
  if (failure) errors.push(failure as Key);
  return (
    <ZrtFile icon={extensionOf(file.name)} aria-invalid={errors.length > 0}>
      <span slot="caption">{file.name}</span>
      <IconButton
        slot="end"
        icon="cross-close"
        label={text('setup.files.remove', file.name)}
        onClick={onRemove}
      />
      {errors.map((error) => (
        <p key={error} slot="error" role="alert">
          {text(error, error === 'setup.files.nameLengthLimit' ? longestName : mostFiles)}
        </p>
      ))}
    </ZrtFile>
  );
}
