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
import { nameOf } from './document-name';
import { isAgreement, type SigningStatus } from './envelopes';
import { useHoldReason } from './hold-reason';
import { SigningController, signingMessageArea } from './signing-controller';
import type { DocumentTask } from './signing-service';
import type { Key } from './texts/en';

/** The task in which the signatory signs. Other users see who has to sign. */
export const SigningStep = () => <Documents isAgreementOnly={false} />;
export const AgreementStep = () => <Documents isAgreementOnly />;

const Documents = observer(function Documents({ isAgreementOnly }: { isAgreementOnly: boolean }) {
  const { company, complete } = useTask();
  const signing = useController(() => new SigningController(company, isAgreementOnly));
  return (
    <>
      <QelMessages id={signingMessageArea} />
      <div className="setup-stored">
        <QelLoad
          load={signing.fresh.load}
          maxRetries={3}
          skeleton={<QelSkeleton className="zrt-container" rows={3} />}
        >
          {({ tasks }) => (
            <div className="setup-signing">
              {!isAgreementOnly && <AgreementBanner caid={company.caid} />}
              {tasks.length > 0 && <Outlook signing={signing} />}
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
                      <Entry key={task.id} task={task} signing={signing} />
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

interface OfSigning {
  signing: SigningController;
}

/**
 * True if the signatory failed the identity check. Nothing can be signed until the firm has checked
 * who they are.
 */
function useDoubt({ fresh }: SigningController): boolean {
  const hold = useHoldReason();
  return fresh.load.value?.hasFailedIdentity ?? hold === 'KBA_PAUSE';
}

/** Says who has to sign the documents. */
const Outlook = observer(function Outlook({ signing }: OfSigning) {
  const text = useText<Key>();
  const isInDoubt = useDoubt(signing);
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
  const address = signatory?.purchasingAuthority ? undefined : signatory?.emailAddress;
  const signer = address ? `${signatoryName} (${address})` : signatoryName;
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
    const about = signatory.purchasingAuthority ? 'embedded' : 'invited';
    return (
      <div {...autoIdProps('vandrel.cso.productdoc.kbaFailedView')}>
        <QelAlert
          status="WARNING"
          header={`setup.identity.${about}`}
          text={`setup.identity.${about}.text`}
          autoId={identityId}
        />
      </div>
    );
  }
  if (isUserSigner) {
    const isFirst =
      tasks.length > 1 &&
      tasks.some((task) => isAgreement(task) && signing.signingStatusOf(task) !== 'signed');
    return (
      <QelAlert
        status="INFORMATION"
        header="setup.documents.mine"
        text={isFirst ? 'setup.documents.mine.first' : 'setup.documents.mine.text'}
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
const identityId = 'vandrel.cso.productdoc.kbaFailureMessage';

const looks: Readonly<Record<SigningStatus, readonly [look: string, text: Key]>> = {
  unmade: ['INFORMATION', 'setup.documents.is.unmade'],
  unsigned: ['WARNING', 'setup.documents.is.unsigned'],
  confirming: ['INFORMATION', 'setup.documents.is.confirming'],
  signed: ['SUCCESS', 'setup.documents.is.signed'],
  declined: ['ERROR', 'setup.documents.is.declined'],
  unverified: ['ERROR', 'setup.documents.is.unverified'],
  checking: ['INFORMATION', 'setup.documents.is.checking'],
};
/** What the signatory or the firm has to do next, by the status of the document. */
const nexts: Readonly<Partial<Record<SigningStatus, Key>>> = {
  declined: 'setup.documents.next.declined',
  unverified: 'setup.documents.next.unverified',
  checking: 'setup.documents.next.checking',
};

const Entry = observer(function Entry({ task, signing }: { task: DocumentTask } & OfSigning) {
  const text = useText<Key>();
  const isInDoubt = useDoubt(signing);
  const { signing: leaving, resending } = signing;
  const standing = signing.signingStatusOf(task);
  const [look, words] = looks[standing];
  const next =
    standing === 'declined' && signing.isUserSigner
      ? 'setup.documents.next.declinedByMe'
      : nexts[standing];
  const name = nameOf(task);
  return (
    <li>
      <span className="setup-document">
        <strong>{name}</strong>
        {next && <small>{text(next)}</small>}
      </span>
      <QelStatusIndicator statusType={look} text={words} />
      {!isInDoubt && signing.canSign(task) && (
        <QelButton
          kind="primary"
          size="small"
          loading={leaving.isRunningFor(task)}
          waiting={leaving.isRunning}
          onClick={() => void leaving.run(task)}
        >
          {text('setup.documents.sign')} <span className="sr-only">{name}</span>
        </QelButton>
      )}
      {(standing === 'declined' || standing === 'unverified') && signing.isUserSigner && (
        <QelButton size="small" loading={resending.isRunning} onClick={() => void resending.run()}>
          {text('setup.documents.again')} <span className="sr-only">{name}</span>
        </QelButton>
      )}
    </li>
  );
});
