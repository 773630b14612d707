import { useController } from '@vandrel/framework/controller';
import { openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { observer } from 'mobx-react-lite';
import { type MissingReason, missingReasons } from '../records';
import { useForm5500 } from '../wizard';
import { type AttachmentTypesData, AttachmentTypesDialog } from './attachment-types-dialog';
import { type Attachment, Attachments } from './attachments';
import { FindingsPanel } from './findings-panel';
import { NoAoReasonDialog } from './no-ao-reason-dialog';
import type { Key } from './texts/en';

interface StepProps {
  attachments: Attachments;
}

/** The step with the attachments of the return, and what is still missing. */
export const AttachStep = observer(function AttachStep() {
  const form = useForm5500();
  const attachments = useController(() => new Attachments(form));
  return (
    <>
      <FindingsPanel attachments />
      <QelLoad
        load={attachments.load}
        className="form5500-attachments"
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {() => (
          <>
            <AttachmentList attachments={attachments} />
            {form.canSave && <NextFile attachments={attachments} />}
          </>
        )}
      </QelLoad>
    </>
  );
});

const AttachmentList = observer(function AttachmentList({ attachments }: StepProps) {
  const text = useText<Key>();
  const { all, isAuditMissing, messages } = attachments;
  return (
    <QelCard header="form5500.attachments.all">
      <div>
        <QelMessages id={messages} />
        {all.length === 0 && <p>{text('form5500.attachments.none')}</p>}
        <QelCardList>
          {all.map((attachment) => (
            <AttachmentRow key={attachment.id} attachments={attachments} attachment={attachment} />
          ))}
        </QelCardList>
      </div>
      {isAuditMissing && <MissingAudit attachments={attachments} />}
    </QelCard>
  );
});

const AttachmentRow = observer(function AttachmentRow({
  attachments,
  attachment,
}: StepProps & { attachment: Attachment }) {
  const text = useText<Key>();
  const { canSave } = useForm5500();
  const { fileName, attachmentTypeCodes = [] } = attachment;
  const { removing, types } = attachments;
  const typeNames = types
    .filter(({ attachmentTypeCode }) => attachmentTypeCodes.includes(attachmentTypeCode))
    .map(({ attachmentDescription }) => attachmentDescription);
  const remove = async () => {
    const isAgreed = await agreedTo({
      header: 'form5500.attachments.removeTitle',
      text: 'form5500.attachments.removeText',
      args: [fileName],
      yes: 'form5500.attachments.remove',
      isDestructive: true,
    });
    if (isAgreed) await removing.run(attachment);
  };
  return (
    <li>
      <div>
        <strong>{fileName}</strong>
        <p>{typeNames.join(', ')}</p>
      </div>
      {canSave && (
        <IconButton
          icon="cross-close"
          label={text('form5500.attachments.removeOne', fileName)}
          aria-busy={removing.isRunningFor(attachment) || undefined}
          onClick={() => void remove()}
        />
      )}
    </li>
  );
});

const reasonTexts = {
  [missingReasons.alreadyFiled]: 'retirement.compliance.5500.attachments.noAo.popup.reason.filed',
  [missingReasons.withNextReturn]: 'retirement.compliance.5500.attachments.noAo.popup.reason.next',
} as const satisfies Record<MissingReason, Key>;

/** Says that the auditor's report is missing. It isn't required if the user gives a reason. */
const MissingAudit = observer(function MissingAudit({ attachments }: StepProps) {
  const text = useText<Key>();
  const { canSave } = useForm5500();
  const { load, explaining } = attachments;
  const reason = load.value?.missingReason;
  const explain = async () => {
    const chosen = await openDialog(NoAoReasonDialog, reason, { variant: 'info' });
    if (chosen) await explaining.run(chosen);
  };
  return (
    <div className="form5500-missing">
      <p>
        {text('form5500.attachments.noAudit')} {reason && text(reasonTexts[reason])}
      </p>
      {canSave && (
        <QelButton
          kind="tertiary"
          text={reason ? 'form5500.attachments.otherReason' : 'form5500.attachments.reason'}
          loading={explaining.isRunning}
          onClick={() => void explain()}
        />
      )}
    </div>
  );
});

/** Adds an attachment. The user chooses its type first, and then the file. */
const NextFile = observer(function NextFile({ attachments }: StepProps) {
  const text = useText<Key>();
  const { chosenTypes, attaching } = attachments;
  const choose = async () => {
    const data: AttachmentTypesData = {
      attachmentTypes: attachments.types,
      currentlySelectedAttachmentTypes: chosenTypes,
    };
    const types = await openDialog(AttachmentTypesDialog, data);
    if (types) attachments.choose(types);
  };
  const isChosen = chosenTypes.length > 0;
  const chosenNames = chosenTypes.map(({ attachmentDescription }) => attachmentDescription);
  return (
    <QelCard
      header="form5500.attachments.next"
      description={isChosen ? chosenNames.join(', ') : 'form5500.attachments.nextText'}
      headerActions={
        isChosen && (
          <QelButton
            kind="tertiary"
            text="form5500.attachments.change"
            disabled={attaching.isRunning}
            onClick={() => void choose()}
          />
        )
      }
    >
      {isChosen ? (
        <>
          <QelFilePicker
            label="form5500.attachments.file"
            accept=".pdf"
            disabled={attaching.isRunning}
            onFiles={([file]) => file && void attaching.run(file)}
          />
          {attaching.isRunning && <p role="status">{text('form5500.attachments.sending')}</p>}
        </>
      ) : (
        <QelButton
          kind="primary"
          text="form5500.attachments.choose"
          onClick={() => void choose()}
        />
      )}
    </QelCard>
  );
});
