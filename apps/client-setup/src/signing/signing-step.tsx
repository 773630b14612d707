import './signing-controller.css';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useTask } from '../frame/task';
import { dashboardAppId } from '../open';
import { AgreementBanner } from './agreement-banner';
import { askWhomToInvite, SignatoryReplacement } from './ask-whom-to-invite';
import { documentNameOf } from './document-name';
import { isAgreement, type SigningStatus } from './envelopes';
import { useHoldReason } from './hold-reason';
import { SigningController, signingMessageArea } from './signing-controller';
import type { DocumentTask } from './signing-service';
import type { Key } from './texts/en';

/** The task in which the signatory signs. Other users see who has to sign. */
export const SigningStep = () => <SigningView isAgreementOnly={false} />;
export const AgreementStep = () => <SigningView isAgreementOnly />;

const SigningView = observer(function SigningView({
  isAgreementOnly,
}: {
  isAgreementOnly: boolean;
}) {
  const { company, complete } = useTask();
  const signing = useController(() => new SigningController(company, isAgreementOnly));
  return (
    <>
      <QelMessages id={signingMessageArea} />
      <div className="setup-stored">
        <QelLoad
          load={signing.refreshingDocuments.load}
          maxRetries={3}
          skeleton={<QelSkeleton className="zrt-container" rows={3} />}
        >
          {({ tasks }) => (
            <div className="setup-signing">
              {!isAgreementOnly && <AgreementBanner caid={company.caid} />}
              {tasks.length > 0 && <SigningNotice signing={signing} />}
              <QelCard header="setup.documents" autoId="vandrel.cso.productdoc.documents">
                {tasks.length === 0 ? (
                  <QelEmptyStateMessage
                    icon="ico_document_list"
                    title="setup.documents.none"
                    description="setup.documents.none.text"
                  />
                ) : (
                  <QelCardList>
                    {tasks.map((task) => (
                      <DocumentRow key={task.id} task={task} signing={signing} />
                    ))}
                  </QelCardList>
                )}
              </QelCard>
            </div>
          )}
        </QelLoad>
        <StepFoot
          work={signing.finish}
          disabled={signing.tasks.length === 0 || signing.isConfirming}
          onDone={(isLater) => (isLater ? openApp(dashboardAppId) : complete())}
        />
      </div>
    </>
  );
});

interface SigningProps {
  signing: SigningController;
}

/**
 * True if the signatory failed the identity check. Nothing can be signed until the firm has checked
 * who they are.
 */
function useIdentityDoubt({ refreshingDocuments }: SigningController): boolean {
  const holdReason = useHoldReason();
  return refreshingDocuments.load.value?.hasFailedIdentity ?? holdReason === 'KBA_PAUSE';
}

/** Says who has to sign the documents. */
const SigningNotice = observer(function SigningNotice({ signing }: SigningProps) {
  const text = useText<Key>();
  const isInDoubt = useIdentityDoubt(signing);
  const {
    isSigned,
    isConfirming,
    isUserSigner,
    signatoryName,
    signatory,
    resending,
    openTasks,
    tasks,
  } = signing;
  const { openSignatory, company } = useTask();
  // The email address is only shown here, so users can only notice a typing error here.
  const emailAddress = signatory?.purchasingAuthority ? undefined : signatory?.emailAddress;
  const signer = emailAddress ? `${signatoryName} (${emailAddress})` : signatoryName;
  const askAgain = async () => {
    const whom = await askWhomToInvite(signer);
    if (whom === 'same') await resending.run();
    if (whom === 'other') {
      inject(SignatoryReplacement).wantedBy = company.caid;
      openSignatory();
    }
  };
  if (isSigned)
    return (
      <QelAlert
        status="SUCCESS"
        header="setup.documents.allSigned"
        text="setup.documents.allSigned.text"
      />
    );
  if (isConfirming)
    return (
      <QelAlert
        status="INFORMATION"
        header="setup.documents.confirming"
        text="setup.documents.confirming.text"
      />
    );
  if (isInDoubt && signatory) {
    const header = signatory.purchasingAuthority
      ? 'setup.identity.embedded'
      : 'setup.identity.invited';
    return (
      <div {...autoIdProps('vandrel.cso.productdoc.kbaFailedView')}>
        <QelAlert
          status="WARNING"
          header={header}
          text={`${header}.text`}
          autoId="vandrel.cso.productdoc.kbaFailureMessage"
        />
      </div>
    );
  }
  if (isUserSigner) {
    const isAgreementOpen = tasks.some(
      (task) => isAgreement(task) && signing.signingStatusOf(task) !== 'signed',
    );
    const isAgreementFirst = tasks.length > 1 && isAgreementOpen;
    return (
      <QelAlert
        status="INFORMATION"
        header="setup.documents.mine"
        text={isAgreementFirst ? 'setup.documents.mine.first' : 'setup.documents.mine.text'}
      />
    );
  }
  return (
    <QelAlert
      status="INFORMATION"
      header="setup.documents.others"
      text={text('setup.documents.others.text', signer)}
    >
      {!signatory?.purchasingAuthority && openTasks.length > 0 && (
        <QelButton
          kind="tertiary"
          size="small"
          text="setup.documents.resend"
          loading={resending.isRunning}
          onClick={() => void askAgain()}
        />
      )}
    </QelAlert>
  );
});

const statusTypes: Readonly<Record<SigningStatus, string>> = {
  unmade: 'INFORMATION',
  unsigned: 'WARNING',
  confirming: 'INFORMATION',
  signed: 'SUCCESS',
  declined: 'ERROR',
  unverified: 'ERROR',
  checking: 'INFORMATION',
};
/** What the signatory or the firm has to do next, by the status of the document. */
const nextSteps: Readonly<Partial<Record<SigningStatus, Key>>> = {
  declined: 'setup.documents.next.declined',
  unverified: 'setup.documents.next.unverified',
  checking: 'setup.documents.next.checking',
};

interface DocumentRowProps extends SigningProps {
  task: DocumentTask;
}

const DocumentRow = observer(function DocumentRow({ task, signing }: DocumentRowProps) {
  const text = useText<Key>();
  const isInDoubt = useIdentityDoubt(signing);
  const { opening, resending, isUserSigner } = signing;
  const status = signing.signingStatusOf(task);
  const isDeclinedByUser = status === 'declined' && isUserSigner;
  const nextStep = isDeclinedByUser ? 'setup.documents.next.declinedByMe' : nextSteps[status];
  const name = documentNameOf(task);
  return (
    <li>
      <span className="setup-document">
        <strong>{name}</strong>
        {nextStep && <small>{text(nextStep)}</small>}
      </span>
      <QelStatusIndicator statusType={statusTypes[status]} text={`setup.documents.is.${status}`} />
      {!isInDoubt && signing.canSign(task) && (
        <QelButton
          kind="primary"
          size="small"
          loading={opening.isRunningFor(task)}
          waiting={opening.isRunning}
          onClick={() => void opening.run(task)}
        >
          {text('setup.documents.sign')} <span className="sr-only">{name}</span>
        </QelButton>
      )}
      {(status === 'declined' || status === 'unverified') && isUserSigner && (
        <QelButton size="small" loading={resending.isRunning} onClick={() => void resending.run()}>
          {text('setup.documents.again')} <span className="sr-only">{name}</span>
        </QelButton>
      )}
    </li>
  );
});
