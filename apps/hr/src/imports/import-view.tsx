import '../reviews/reviews.css';
import './imports.css';
import { useController } from '@vandrel/framework/controller';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { HrHeader } from '../stage/header';
import { useStage } from '../stage/hr-stage';
import { ImportWizard, ImportWizardContext } from './wizard';

function errorIdOf({ steps, refusedFiles, file }: ImportWizard): string {
  if (steps.currentStep?.id !== 'upload') return 'save-import-error';
  return refusedFiles > 0 && !file ? 'upload-import-file-error' : 'upload-import-error';
}

export const ImportView = observer(function ImportView() {
  const stage = useStage();
  const wizard = useController(() => new ImportWizard(stage));
  const { review, isStored, steps } = wizard;
  return (
    <ImportWizardContext value={wizard}>
      <HrHeader titleKey="imports.title" information={isStored ? review?.title : undefined} />
      <QelMessages id="save-and-exit-import-error" />
      <QelSteps
        className="reviews-wizard"
        steps={steps}
        failedHeader="imports.failed"
        errorId={errorIdOf(wizard)}
      />
    </ImportWizardContext>
  );
});
