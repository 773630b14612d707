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
  /** The same format as for a file input: ".pdf,image/*". */
  accept?: string;
  maxCount?: number;
  /** The limit for each file. */
  maxSizeMb?: number;
}

export interface QelFilePickerProps extends Omit<KitProps, 'children'>, FileLimits {
  /** Tells screen readers what the files are. A text key, or the text itself. */
  label?: string;
  disabled?: boolean;
  /**
   * Called with the newly picked files that are within the limits. If only one file is allowed, it
   * replaces the earlier one.
   */
  onFiles(files: readonly File[]): void;
  /**
   * If true, `onFiles` gets all picked files, and the page itself reports what is wrong with them.
   * Set `maxSizeMb` as well: the picker reads the whole content of every file within the limit.
   */
  takesAll?: boolean;
  /**
   * Called when the user removes a file. With it, the picker lists the files, each with a remove
   * button. Without it, the page has to show them.
   */
  onRemove?(file: File): void;
  /** Called with the error text that the picker shows for a file. */
  onRefuse?(fault: FileRefusal): void;
  /**
   * Called with the listed files that can't be used, whenever they change. The page can then warn
   * the user, who may think that all listed files are sent.
   */
  onUnusableFiles?(files: readonly File[]): void;
  /** Called when the user opens the system's file dialog. */
  onBrowse?: ClickHandler;
}

type PickedFile = HTMLElementEventMap['zrtEventFilePickerFileChange']['detail']['files'][number];
export type FileRefusal = Pick<PickedFile['notifications'][number], 'caption' | 'message'>;

/**
 * Lets users choose files or drop them here, and shows an error for each file that can't be used.
 */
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
  const translate = useText();
  const own = useOwnText();
  const input = useRef<HTMLInputElement>(null);
  const [listedFiles, setListedFiles] = useState<readonly PickedFile[]>([]);
  const usableFiles = listedFiles.filter(isUsable);
  // A single file can be replaced at any time, so there is always room for another one.
  const isSingle = maxCount === 1;
  const isFull = !isSingle && usableFiles.length === maxCount;
  const freeCount = isSingle || !maxCount ? maxCount : maxCount - usableFiles.length;

  const listFiles = (files: readonly PickedFile[]) => {
    setListedFiles(files);
    onUnusableFiles?.(files.filter((file) => !isUsable(file)));
  };
  const addFiles = ({ detail }: HTMLElementEventMap['zrtEventFilePickerFileChange']) => {
    // The user may have closed the drawer while the files were being read.
    if (!input.current) return;
    // Lets the user pick the same file again.
    input.current.value = '';
    if (takesAll) return onFiles(detail.files);
    // For a file that is stored only in the cloud, some systems return a name without any content.
    for (const { size, notifications } of detail.files) {
      if (size === 0)
        notifications.push({
          severity: 'error',
          caption: own('qel.core.upload.empty'),
          message: '',
        });
    }
    const [newFiles, refusedFiles] = partition(detail.files, isUsable);
    const isReplaced = isSingle && newFiles.length > 0;
    const earlierFiles = isReplaced ? [] : usableFiles;
    // Without `onRemove`, the page itself shows the files that can be used.
    const newListedFiles = onRemove ? newFiles : [];
    listFiles([...earlierFiles, ...newListedFiles, ...refusedFiles]);
    for (const { notifications } of refusedFiles) onRefuse?.(notifications[0]!);
    if (newFiles.length > 0) onFiles(newFiles);
  };
  const removeFile = (file: PickedFile) => {
    listFiles(without(listedFiles, file));
    if (isUsable(file)) onRemove?.(file);
  };
  return (
    <div {...outerProps('qel-file-picker', outer)}>
      <ZrtFilePicker
        maxCount={freeCount}
        maxEachSize={maxSizeMb}
        // Files that were picked while these were being read arrive right after them. Without
        // `flushSync`, they would replace these instead of being added.
        onZrtEventFilePickerFileChange={(event) => flushSync(() => addFiles(event))}
      >
        <input
          ref={input}
          type="file"
          aria-label={label ? translate(label) : own('qel.core.files.label')}
          multiple={multiple}
          accept={accept}
          disabled={disabled || isFull}
          onClick={onBrowse}
        />
      </ZrtFilePicker>
      {listedFiles.map((file, index) => (
        <ZrtFile
          key={`${file.name} ${index}`}
          icon={extensionOf(file.name)}
          aria-invalid={!isUsable(file)}
        >
          <span slot="caption">{file.name}</span>
          <IconButton
            slot="end"
            icon="cross-close"
            label={own('qel.core.files.remove', file.name)}
            disabled={disabled}
            onClick={() => removeFile(file)}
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
