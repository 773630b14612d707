import './wizard.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { isClosed } from '../posting/job-record';
import { HiringHeader } from '../stage/header';
import { useHiringStage } from '../stage/hiring-stage';
import { Draft, DraftContext } from './draft';
import { wizardEvents } from './wizard-events';

/** A posting that is written or changed, step by step. */
export const PostingWizard = observer(function PostingWizard() {
  const stage = useHiringStage();
  const draft = useController(() => new Draft(stage));
  const { steps, stored, isDraft, isCopy } = draft;
  const step = steps.shown?.id;
  const header = (
    <>
      <HiringHeader
        titleKey="posting"
        information={stored?.details.title}
        onBack={() => step && wizardEvents.exit(!isDraft, step, isCopy)}
      />
      {!isDraft && !isClosed(stored!) && <QelAlert status="INFORMATION" text="posting.isLive" />}
    </>
  );
  return (
    <DraftContext value={draft}>
      <QelSteps steps={steps} header={header} failedHeader="posting.failed" className="posting-wizard" />
    </DraftContext>
  );
});
