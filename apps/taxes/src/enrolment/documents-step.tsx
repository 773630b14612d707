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
  const { status, envelopesLoad, making } = documents;
  const { canChange, enrolment } = guide;
  const isSigned = status === 'signed';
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
            <Banner
              icon={icons[status]}
              name={status}
              args={[
                (envelopes[0] && documents.signerOf(envelopes[0])?.name) ??
                  text('taxes.payments.signer'),
              ]}
            />
            <QelCard autoId={ids.documents} header="taxes.payments.documents">
              {envelopes.length === 0 ? (
                <QelEmptyStateMessage title="taxes.payments.documents.none">
                  {canChange && enrolment.signatory && (
                    <QelButton
                      text="taxes.payments.documents.make"
                      loading={making.isRunning}
                      onClick={() => void making.run()}
                    />
                  )}
                </QelEmptyStateMessage>
              ) : (
                <QelCardList>
                  {envelopes.map((envelope, index) => (
                    <Entry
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
        text={canChange && isSigned ? undefined : 'taxes.payments.toList'}
        work={canChange ? documents.confirmLeavingUnsigned : async () => undefined}
        onDone={() => (canChange && isSigned ? undefined : guide.leave())}
      />
    </div>
  );
});

const looks: Readonly<Record<EnvelopeState, readonly [look: string, text: Key]>> = {
  unsigned: ['WARNING', 'taxes.payments.state.unsigned'],
  confirming: ['INFORMATION', 'taxes.payments.state.confirming'],
  signed: ['SUCCESS', 'taxes.payments.state.signed'],
  declined: ['ERROR', 'taxes.payments.state.declined'],
  unverified: ['ERROR', 'taxes.payments.state.unverified'],
  undelivered: ['ERROR', 'taxes.payments.state.undelivered'],
  expired: ['ERROR', 'taxes.payments.state.expired'],
};
/** The messages about documents that weren't signed: first for the signer, then for other users. */
const failures: Readonly<Partial<Record<EnvelopeState, readonly [mine: Key, others: Key]>>> = {
  declined: ['taxes.payments.declinedByMe', 'taxes.payments.declinedBy'],
  unverified: ['taxes.payments.unverified', 'taxes.payments.unverified'],
  expired: ['taxes.payments.expired', 'taxes.payments.expired'],
  undelivered: ['taxes.payments.undeliveredTo', 'taxes.payments.undeliveredTo'],
};

const Entry = observer(function Entry({
  envelope,
  documents,
  autoId,
}: {
  envelope: Envelope;
  documents: AgencyDocuments;
  autoId: string;
}) {
  const text = useText<Key>();
  const said = useRelativeDayFormatter();
  const { steps, canChange } = useGuide();
  const { signing, sending } = documents;
  const { documentNames = [], generatedAt, signingMethod } = envelope;
  const state = documents.stateOf(envelope);
  const [look, words] = looks[state];
  const failure = failures[state]?.[documents.isMine(envelope) ? 0 : 1];
  const name = documentNames[0] ?? text('taxes.payments.document');
  const made = said(generatedAt?.split('T')[0]);
  const about = signingMethod === 'EMAIL' ? 'taxes.payments.sentOn' : 'taxes.payments.madeOn';
  const isDone = state === 'signed' || state === 'confirming';
  return (
    <li data-testid={autoId}>
      <span className="taxes-payments-document">
        <strong>{name}</strong>
        {!isDone && !failure && made && <small>{text(about, made)}</small>}
        {failure && (
          <small data-testid={`${autoId}.errorMessage`}>
            {text(failure, documents.signerOf(envelope)?.name ?? text('taxes.payments.signer'))}
          </small>
        )}
      </span>
      <QelStatusIndicator statusType={look} text={words} autoId={`${autoId}.signatureStatus`} />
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
          loading={sending.isRunningFor(envelope)}
          waiting={sending.isRunning}
          onClick={() => void sending.run(envelope)}
        >
          {text('taxes.payments.sendAgain')} <span className="sr-only">{name}</span>
        </QelButton>
      )}
    </li>
  );
});
