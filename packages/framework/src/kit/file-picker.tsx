import './file-picker.css';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { ZrtFilePicker } from '@vandrel/zarnet/react/file-picker';
import { partition, without } from 'es-toolkit';
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useText } from '../locale/locale';
import { useOwnText } from '../texts/texts';
import type { ClickHandler } from './button';
import { IconButton } from './icon-button';
import { type KitProps, outerProps } from './kit-props';

export interface FileLimits {
  multiple?: boolean;
  /** As in a native file input: ".pdf,image/*". */
  accept?: string;
  maxCount?: number;
  /** For each file. */
  maxSizeMb?: number;
}

export interface QelFilePickerProps extends Omit<KitProps, 'children'>, FileLimits {
  /** What the files are, for a screen reader. */
  label?: string;
  disabled?: boolean;
  /** Called with what has just been picked and is within the limits. A single file takes the place of the one before. */
  onFiles(files: readonly File[]): void;
  /** `onFiles` gets all that was picked, and the page itself says what is wrong with it. Without a limit it would also be read. */
  takesAll?: boolean;
  /** With it the picker lists the files, each with a button that takes it off again. Else the page shows them. */
  onRemove?(file: File): void;
  /** It says that a file cannot be used, in these words. */
  onRefuse?(fault: FileRefusal): void;
  /** What stands there and can't be used, whenever that changes: what goes without it may be taken for complete. */
  onUnusableFiles?(files: readonly File[]): void;
  /** Somebody opens the system's own choice of files. */
  onBrowse?: ClickHandler;
}

type PickedFile = HTMLElementEventMap['zrtEventFilePickerFileChange']['detail']['files'][number];
export type FileRefusal = Pick<PickedFile['notifications'][number], 'caption' | 'message'>;

/** Takes files, by choosing or dropping them, and says what is wrong with those that cannot be used. */
export function QelFilePicker(props: QelFilePickerProps) {
  const {
    multiple,
    accept,
    maxCount = multiple ? undefined : 1,
    maxSizeMb,
    label,
    disabled,
    onFiles,
    takesAll,
    onRemove,
    onRefuse,
    onUnusableFiles,
    onBrowse,
    ...outer
  } = props;
  const text = useText();
  const own = useOwnText();
  const input = useRef<HTMLInputElement>(null);
  const [listed, setListed] = useState<readonly PickedFile[]>([]);
  const kept = listed.filter(isUsable);
  const isSingle = maxCount === 1;
  const isFull = !isSingle && kept.length === maxCount;

  const list = (files: readonly PickedFile[]) => {
    setListed(files);
    onUnusableFiles?.(files.filter((file) => !isUsable(file)));
  };
  const take = ({ detail }: HTMLElementEventMap['zrtEventFilePickerFileChange']) => {
    // Whoever has closed the drawer meanwhile wants none.
    if (!input.current) return;
    // So that the same file can be picked again.
    input.current.value = '';
    if (takesAll) return onFiles(detail.files);
    // Of a file that only lies in a cloud, some systems hand over nothing but the name.
    for (const { size, notifications } of detail.files)
      if (size === 0) notifications.push({ severity: 'error', caption: own('qel.core.upload.empty'), message: '' });
    const [usable, refused] = partition(detail.files, isUsable);
    const stay = isSingle && usable.length > 0 ? [] : kept;
    list([...stay, ...(onRemove ? usable : []), ...refused]);
    for (const { notifications } of refused) onRefuse?.(notifications[0]!);
    if (usable.length > 0) onFiles(usable);
  };
  const remove = (file: PickedFile) => {
    list(without(listed, file));
    if (isUsable(file)) onRemove?.(file);
  };
  return (
    <div {...outerProps('qel-file-picker', outer)}>
      <ZrtFilePicker
        maxCount={maxCount && !isSingle ? maxCount - kept.length : maxCount}
        maxEachSize={maxSizeMb}
        // What was picked while these were still being read comes right after them, and beside them.
        onZrtEventFilePickerFileChange={(event) => flushSync(() => take(event))}
      >
        <input
          ref={input}
          type="file"
          aria-label={label ? text(label) : own('qel.core.files.label')}
          multiple={multiple}
          accept={accept}
          disabled={disabled || isFull}
          onClick={onBrowse}
        />
      </ZrtFilePicker>
      {listed.map((file, index) => (
        <ZrtFile key={`${file.name} ${index}`} icon={extensionOf(file.name)} aria-invalid={!isUsable(file)}>
          <span slot="caption">{file.name}</span>
          <IconButton
            slot="end"
            icon="cross-close"
            label={own('qel.core.files.remove', file.name)}
            disabled={disabled}
            onClick={() => remove(file)}
          />
          {file.notifications.map(({ caption, message }) => (
            <p key={caption} slot="error" role="alert">
              {message ? `${caption}. ${message}` : caption}
            </p>
          ))}
        </ZrtFile>
      ))}
    </div>
  );
}

const isUsable = ({ notifications }: PickedFile) => notifications.length === 0;
