import type { BatchEntry } from '@vandrel/framework/batch';
import { QelButton } from '@vandrel/framework/kit/button';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { uploadFault } from '@vandrel/framework/upload';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { addingAnalytics } from '../analytics';
import { isGone } from '../data/documents-service';
import type { StoreResult } from '../data/storing';
import type { ServedCompany } from '../sharing/companies';
import type { Key } from '../texts/en';
import { NotStoredEverywhereError } from './adding-controller';
import { type NewFile, nameFault } from './new-file';
import type { PickedFiles } from './picked-files';
import { openRenameDialog } from './rename-dialog';

export interface PickedFileListProps {
  pickedFiles: PickedFiles;
  /** The companies that get the files, if there are several. */
  companies?: readonly ServedCompany[];
  autoId: string;
}

export const PickedFileList = observer(function PickedFileList({
  pickedFiles,
  companies = [],
  autoId,
}: PickedFileListProps) {
  const place = useRef<HTMLUListElement>(null);
  const { isRunning } = pickedFiles;
  useEffect(() => {
    // The send button is at the bottom, so this scrolls up to the files and their progress.
    if (isRunning) place.current!.closest('.qel-drawer-body')?.scrollTo(0, 0);
  }, [isRunning]);
  return (
    <ul ref={place} className="documents-files" data-vndlautoid={autoId}>
      {pickedFiles.adding.entries.map((entry) => (
        <li key={entry.item.uploadId} data-vndlautoid={`${autoId}.${entry.item.uploadId}`}>
          <FileRow pickedFiles={pickedFiles} companies={companies} entry={entry} autoId={autoId} />
        </li>
      ))}
    </ul>
  );
});

export function fileFailureTextOf({
  state,
  error,
}: Pick<BatchEntry<unknown>, 'state' | 'error'>): Key {
  if (error instanceof NotStoredEverywhereError) return 'documents.file.notEverywhere';
  if (isGone(error)) return 'documents.file.gone';
  const fault = uploadFault(error);
  if (fault) return `documents.file.${fault}`;
  return state === 'unknown' ? 'documents.file.unknown' : 'documents.file.failed';
}

type FileRowProps = Required<PickedFileListProps> & { entry: BatchEntry<NewFile, StoreResult> };

const FileRow = observer(function FileRow({ pickedFiles, companies, entry, autoId }: FileRowProps) {
  const text = useText<Key>();
  const { adding, files } = pickedFiles;
  const { item: file, state, error } = entry;
  const isWaiting = adding.waitingItems.includes(file);
  const hasFailed = adding.failedEntries.includes(entry);
  const fault = isWaiting ? pickedFiles.faultOf(file) : undefined;
  const refusingCompanies =
    error instanceof NotStoredEverywhereError && hasFailed
      ? companies.filter(({ caid }) => error.failedCaids.includes(caid))
      : [];
  const status = (): Key => {
    if (state === 'sending') return 'documents.file.sending';
    return state === 'done' ? 'documents.file.stored' : 'documents.file.ready';
  };
  const openRename = () => {
    const others = files.filter((one) => one !== file);
    const faultOf = (baseName: string) =>
      nameFault({ baseName, extension: file.extension }, others);
    openRenameDialog({
      baseName: file.baseName,
      extension: file.extension,
      faultOf,
      onRename: (baseName) => file.rename(baseName),
    });
  };
  const leaveOut = () => {
    addingAnalytics.remove(adding.shelf?.view, files.length, file.file.size);
    void adding.leaveOut(file);
  };
  const idOf = (part: string) => `${autoId}.${file.uploadId}.${part}`;
  const problem = fault ?? (hasFailed ? fileFailureTextOf(entry) : undefined);
  return (
    <ZrtFile
      icon={file.extension}
      aria-invalid={problem !== undefined}
      data-vndlautoid={state === 'sending' ? undefined : idOf('status.icon.document')}
    >
      <span slot="caption" data-vndlautoid={idOf('documentName')}>
        {file.name}
      </span>
      {!problem && (
        <span slot="description" role="status" data-vndlautoid={idOf('status')}>
          {text(status())}
        </span>
      )}
      <div
        slot="wrapping-end"
        className="documents-file-actions"
        data-vndlautoid={idOf('documentActionContainer')}
      >
        {adding.canRename(file) && (
          <QelButton
            kind="tertiary"
            size="small"
            text="documents.rename"
            autoId={idOf('documentRenameButton')}
            onClick={openRename}
          />
        )}
        {hasFailed && (
          <QelButton
            kind="tertiary"
            size="small"
            text="qel.core.label.retry"
            autoId={idOf('documentRetryButton')}
            onClick={() => void adding.send([file])}
          />
        )}
      </div>
      {state === 'sending' && (
        <ZrtBusyIndicator slot="end" busy data-vndlautoid={idOf('status.icon.spinner')} />
      )}
      {(isWaiting || hasFailed) && !pickedFiles.isFixed && (
        <IconButton
          slot="end"
          icon="cross-close"
          label={text('documents.file.remove', file.name)}
          data-vndlautoid={idOf('documentRemove')}
          onClick={leaveOut}
        />
      )}
      {problem && (
        <div slot="error" role="alert" data-vndlautoid={idOf('status')}>
          {text(problem)}
          {refusingCompanies.length > 0 && (
            <RefusingCompanies
              names={refusingCompanies.map(({ name, clientId }) => `${name} (${clientId})`)}
              total={companies.length}
              idOf={idOf}
            />
          )}
        </div>
      )}
    </ZrtFile>
  );
});

/** The number of names that are shown at first. The others are collapsed. */
const maxShownNames = 10;

interface RefusingCompaniesProps {
  names: readonly string[];
  total: number;
  idOf(part: string): string;
}

function RefusingCompanies({ names, total, idOf }: RefusingCompaniesProps) {
  const text = useText<Key>();
  const [isOpen, setOpen] = useState(false);
  if (names.length === total) return ` ${text('documents.file.allCompanies')}`;
  const list = (
    <ul>
      {names.map((name) => (
        <li key={name}>{name}</li>
      ))}
    </ul>
  );
  if (names.length <= maxShownNames) return list;
  return (
    <details open={isOpen} onToggle={({ currentTarget }) => setOpen(currentTarget.open)}>
      <summary data-vndlautoid={idOf(isOpen ? 'viewLess' : 'viewMore')}>
        {text('documents.file.companies', names.length)}
      </summary>
      {list}
    </details>
  );
}
