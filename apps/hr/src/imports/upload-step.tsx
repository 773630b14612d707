import { Action } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { saveFile } from '@vandrel/framework/save-file';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { observer } from 'mobx-react-lite';
import { importColumns } from '../data/assessment-codes';
import { importAnalytics } from './analytics';
import type { Key } from './texts/en';
import { useImportWizard } from './wizard';

const textPrefix = 'vandrel.app.humanresources.performanceReviews.import.upload';
const template = 'Template_for_Performance_Import.csv';
const savingTemplate = new Action(() => {
  const columnNames = Object.values(importColumns).join();
  return saveFile(template, new Blob([`${columnNames}\r\n`], { type: 'text/csv' }));
});

/** Uploads a file, in which each row is one past assessment. */
export const UploadStep = observer(function UploadStep() {
  const text = useText<Key>();
  const wizard = useImportWizard();
  const { file } = wizard;
  const review = wizard.review!;
  const download = () => {
    importAnalytics.downloadTemplate(template, text('imports.template'));
    void savingTemplate.run();
  };
  const pick = ([picked]: readonly File[]) => {
    wizard.chooseFile(picked);
    importAnalytics.pickFile(review, extensionOf(picked!.name));
  };
  const remove = (removed: File) => {
    wizard.chooseFile(undefined);
    importAnalytics.removeFile(review, extensionOf(removed.name));
  };
  return (
    <>
      <QelCard
        header={`${textPrefix}.title`}
        description={`${textPrefix}.description`}
        actions={<QelButton kind="tertiary" text="imports.template" onClick={download} />}
      >
        <QelFilePicker
          key={wizard.refusedFiles}
          label="imports.file"
          accept=".csv"
          maxSizeMb={10}
          onBrowse={() => importAnalytics.browse(review, file ? 1 : 0, text('imports.file'))}
          onFiles={pick}
          onRemove={remove}
        />
        <p className="reviews-note">
          {text('imports.columns', Object.values(importColumns).join(', '))}
        </p>
      </QelCard>
      <StepFoot work={() => wizard.upload()} />
    </>
  );
});
