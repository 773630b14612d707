import type { Envelope, EnvelopeState } from '@vandrel/company/envelopes';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { Banner } from './banner';
import { AgencyDocuments, type DocumentsStatus } from './documents';
import { useGuide } from './guide';
import { ids } from './ids';
import { useRelativeDayFormatter } from './relative-day-formatter';
import type { Key } from './texts/en';

const signature = 'quon-i-document-signature-01';
const icons: Readonly<Record<DocumentsStatus, string>> = {
  signed: 'quon-i-shape-starshining-01',
  confirming: 'quon-i-time-calendar-01',
  mine: signature,
  others: signature,
  stopped: signature,
  none: signature,
};

export const DocumentsStep = observer(function DocumentsStep() {
  const text = useText<Key>();
  const guide = useGuide();
  const documents = useController(() => new AgencyDocuments(guide));
  const { status, envelopesLoad, creatingDocuments } = documents;
  const { canChange, enrolment } = guide;
  const canContinue = canChange && status === 'signed';
  const signerName = (envelope: Envelope | undefined) =>
    (envelope && documents.signerOf(envelope)?.name) ?? text('taxes.payments.signer');
  return (
    <div className="taxes-payments-step">
      <QelLoad
        load={envelopesLoad.load}
        partsId={ids.documents}
        maxRetries={3}
        skeleton={<QelSkeleton className="zrt-container" rows={2} />}
      >
        {(envelopes) => (
          <div className="taxes-payments-step">
            <Banner icon={icons[status]} name={status} args={[signerName(envelopes[0])]} />
            <QelCard autoId={ids.documents} header="taxes.payments.documents">
              {envelopes.length === 0 ? (
                <QelEmptyStateMessage title="taxes.payments.documents.none">
                  {canChange && enrolment.signatory && (
                    <QelButton
                      text="taxes.payments.documents.make"
                      loading={creatingDocuments.isRunning}
                      onClick={() => void creatingDocuments.run()}
                    />
                  )}
                </QelEmptyStateMessage>
              ) : (
                <QelCardList>
                  {envelopes.map((envelope, index) => (
                    <DocumentRow
                      key={envelope.envelopeId}
                      autoId={`${ids.documents}.entry.${index}`}
                      envelope={envelope}
                      documents={documents}
                    />
                  ))}
                </QelCardList>
              )}
            </QelCard>
          </div>
        )}
      </QelLoad>
      <StepFoot
        text={canContinue ? undefined : 'taxes.payments.toList'}
        work={canChange ? documents.confirmLeavingUnsigned : async () => undefined}
        onDone={() => (canContinue ? undefined : guide.leave())}
      />
    </div>
  );
});

const statusTypes: Readonly<Record<EnvelopeState, string>> = {
  unsigned: 'WARNING',
  confirming: 'INFORMATION',
  signed: 'SUCCESS',
  declined: 'ERROR',
  unverified: 'ERROR',
  undelivered: 'ERROR',
  expired: 'ERROR',
};
/** The messages about documents that weren't signed. */
const failures: Readonly<Partial<Record<EnvelopeState, Key>>> = {
  declined: 'taxes.payments.declinedBy',
  unverified: 'taxes.payments.unverified',
  expired: 'taxes.payments.expired',
  undelivered: 'taxes.payments.undeliveredTo',
};

const DocumentRow = observer(function DocumentRow({
  envelope,
  documents,
  autoId,
}: {
  envelope: Envelope;
  documents: AgencyDocuments;
  autoId: string;
}) {
  const text = useText<Key>();
  const formatDay = useRelativeDayFormatter();
  const { steps, canChange } = useGuide();
  const { signing, sendingAgain } = documents;
  const { documentNames = [], generatedAt, signingMethod } = envelope;
  const state = documents.stateOf(envelope);
  const isDeclinedByMe = state === 'declined' && documents.isMine(envelope);
  const failure = isDeclinedByMe ? 'taxes.payments.declinedByMe' : failures[state];
  const name = documentNames[0] ?? text('taxes.payments.document');
  const createdOn = formatDay(generatedAt?.split('T')[0]);
  const createdKey = signingMethod === 'EMAIL' ? 'taxes.payments.sentOn' : 'taxes.payments.madeOn';
  const isDone = state === 'signed' || state === 'confirming';
  return (
    <li data-testid={autoId}>
      <span className="taxes-payments-document">
        <strong>{name}</strong>
        {!isDone && !failure && createdOn && <small>{text(createdKey, createdOn)}</small>}
        {failure && (
          <small data-testid={`${autoId}.errorMessage`}>
            {text(failure, documents.signerOf(envelope)?.name ?? text('taxes.payments.signer'))}
          </small>
        )}
      </span>
      <QelStatusIndicator
        statusType={statusTypes[state]}
        text={`taxes.payments.state.${state}` satisfies Key}
        autoId={`${autoId}.signatureStatus`}
      />
      {documents.canSign(envelope) && (
        <QelButton
          kind="primary"
          size="small"
          autoId={`${autoId}.signButton`}
          loading={signing.isRunningFor(envelope)}
          waiting={signing.isRunning}
          onClick={() => void signing.run(envelope)}
        >
          {text('taxes.payments.sign')} <span className="sr-only">{name}</span>
        </QelButton>
      )}
      {state === 'undelivered' && canChange && (
        <QelButton size="small" onClick={() => void steps.show('signatory')}>
          {text('taxes.payments.correct')} <span className="sr-only">{name}</span>
        </QelButton>
      )}
      {documents.canSendAgain(envelope) && (
        <QelButton
          kind={failure ? 'secondary' : 'tertiary'}
          size="small"
          autoId={`${autoId}.resendButton`}
          disabled={documents.isSentAgain}
          loading={sendingAgain.isRunningFor(envelope)}
          waiting={sendingAgain.isRunning}
          onClick={() => void sendingAgain.run(envelope)}
        >
          {text('taxes.payments.sendAgain')} <span className="sr-only">{name}</span>
        </QelButton>
      )}
    </li>
  );
});
