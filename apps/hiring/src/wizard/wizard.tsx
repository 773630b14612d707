import './wizard.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { isClosed } from '../posting/job-record';
import { HiringHeader } from '../stage/header';
import { useHiringStage } from '../stage/hiring-stage-controller';
import { PostingEditor, PostingEditorContext } from './posting-editor';
import { wizardAnalytics } from './wizard-analytics';

export const PostingWizard = observer(function PostingWizard() {
  const stage = useHiringStage();
  const editor = useController(() => new PostingEditor(stage));
  const { steps, storedPosting, isDraft, isCopy } = editor;
  const step = steps.currentStep?.id;
  const header = (
    <>
      <HiringHeader
        titleKey="posting"
        information={storedPosting?.details.title}
        onBack={() => step && wizardAnalytics.exit(!isDraft, step, isCopy)}
      />
      {!isDraft && !isClosed(storedPosting!) && (
        <QelAlert status="INFORMATION" text="posting.isLive" />
      )}
    </>
  );
  return (
    <PostingEditorContext value={editor}>
      <QelSteps
        steps={steps}
        header={header}
        failedHeader="posting.failed"
        className="posting-wizard"
      />
    </PostingEditorContext>
  );
});
