import './adding-controller.css';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { addingAnalytics } from '../analytics';
import { CategoryGone } from '../categories/category-field';
import { allowedExtensions } from '../data/file-types';
import type { Key } from '../texts/en';
import { fileLimits } from './new-file';
import { fileFailureTextOf, PickedFileList, type PickedFileListProps } from './picked-file-list';
import type { PickFault } from './picked-files';

const accepted = allowedExtensions.map((extension) => `.${extension}`).join();

interface PickedFilesSectionProps extends Omit<PickedFileListProps, 'autoId'> {
  ids: { drawer: string; picker: string; list: string };
  onPick?(files: readonly File[]): void;
}

/** Lets the user pick files, and shows the state of each. */
export const PickedFilesSection = observer(function PickedFilesSection({
  pickedFiles,
  companies,
  ids,
  onPick = pickedFiles.pick,
}: PickedFilesSectionProps) {
  const text = useText<Key>();
  const { adding, files } = pickedFiles;
  return (
    <>
      <Notices pickedFiles={pickedFiles} ids={ids} />
      {!adding.hasBegun && !pickedFiles.isFixed && (
        <>
          <QelFilePicker
            multiple
            takesAll
            label="documents.adding.pick"
            accept={accepted}
            maxSizeMb={fileLimits.maxSizeMb}
            autoId={`${ids.picker}.filepicker`}
            onFiles={onPick}
            onBrowse={() => addingAnalytics.browse(adding.shelf?.view, files.length)}
          />
          <p className="documents-hint">
            {text(
              'documents.adding.limits',
              fileLimits.maxSizeMb,
              fileLimits.maxTotalMb,
              fileLimits.maxCount,
            )}
          </p>
        </>
      )}
      {files.length > 0 && (
        <PickedFileList pickedFiles={pickedFiles} companies={companies} autoId={ids.list} />
      )}
    </>
  );
});

const faultIds: Record<PickFault, string> = {
  tooMuch: 'fileSizeLimit',
  tooMany: 'countWarningMessage',
  tooLarge: 'fileIndividualSizeLimit.fileTooLarge',
  empty: 'fileIndividualSizeLimit.fileTooSmall',
};
const bounds: Record<PickFault, number> = {
  tooMuch: fileLimits.maxTotalMb,
  tooMany: fileLimits.maxCount,
  tooLarge: fileLimits.maxSizeMb,
  empty: 0,
};
/**
 * True if the message names the files. If all picked files were refused together, their names don't
 * help.
 */
const areNamed = (fault: PickFault) => fault === 'tooLarge' || fault === 'empty';

const Notices = observer(function Notices({
  pickedFiles,
  ids: { drawer, picker },
}: Pick<PickedFilesSectionProps, 'pickedFiles' | 'ids'>) {
  const text = useText<Key>();
  const { adding, faults } = pickedFiles;
  const { failedEntries } = adding;
  const reasons = failedEntries.map(fileFailureTextOf);
  return (
    <>
      {adding.isCategoryGone && <CategoryGone autoId={`${drawer}.nonExistingCategoryAlert`} />}
      {faults.map(({ fault, names }) => (
        <QelAlert
          key={fault}
          status="ERROR"
          header={`documents.pick.${fault}.header`}
          text={`documents.pick.${fault}.text`}
          args={[bounds[fault]]}
          autoId={`${picker}.${faultIds[fault]}`}
          onDismiss={() => pickedFiles.dismiss(fault)}
        >
          {areNamed(fault) && (
            <ul>
              {names.map((name, index) => (
                <li key={`${index} ${name}`}>{name}</li>
              ))}
            </ul>
          )}
          <p>{text('documents.pick.close')}</p>
        </QelAlert>
      ))}
      {reasons.includes('documents.file.infected') && (
        <QelAlert
          status="ERROR"
          header="documents.infected.header"
          text="documents.infected.text"
          autoId={`${picker}.virusdetected`}
        />
      )}
      {reasons.includes('documents.file.notChecked') && (
        <QelAlert
          status="ERROR"
          header="documents.notChecked.header"
          text="documents.notChecked.text"
          autoId={`${picker}.scanerror`}
        />
      )}
      {failedEntries.length > 1 && !adding.batch.isRunning && (
        <QelAlert
          status="ERROR"
          header={
            reasons.includes('documents.file.notEverywhere')
              ? 'documents.notAdded.everywhere'
              : 'documents.notAdded.several'
          }
          args={[failedEntries.length]}
          autoId={`${drawer}.multiClientUpload.error.tryAgain.title`}
        >
          <QelButton
            size="small"
            text="qel.core.label.retry"
            onClick={() => void adding.send(failedEntries.map(({ item }) => item))}
          />
        </QelAlert>
      )}
    </>
  );
});
