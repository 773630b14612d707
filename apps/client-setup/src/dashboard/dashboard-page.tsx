import '../setup.css';
import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { observer } from 'mobx-react-lite';
import { setupAnalytics } from '../analytics/setup-analytics';
import { LateFilingNotice } from '../federal-filing/late-filing-notice';
import { ChatButton } from '../frame/chat-button';
import { ProgressBar } from '../frame/progress-bar';
import { waitingText } from '../frame/waiting';
import { openAppWithReload } from '../open';
import type { OnboardingTemplate } from '../records';
import { InviteButton, RoleButton } from '../roles/role-button';
import { isLockedForUser } from '../setups';
import { AgreementBanner } from '../signing/agreement-banner';
import type { Key } from '../texts/en';
import { OnboardingDashboard, type SetupCard } from './dashboard';
import { headerMessage, isDoneForNow, isFirmsTurn } from './header-message';

export const DashboardPage = observer(function DashboardPage() {
  useSubappRegistration();
  const dashboard = useController(() => new OnboardingDashboard());
  const { load } = dashboard.progress;
  return (
    <div className="setup-home">
      {load.value === undefined && <QelUnifiedHeader titleKey="setup.dashboard" />}
      <QelLoad
        load={load}
        header="setup.failed"
        skeleton={<QelSkeleton className="zrt-container" />}
        className="setup-home"
      >
        {() => <Dashboard dashboard={dashboard} />}
      </QelLoad>
    </div>
  );
});

const canContinue = ({ status, isBlocked, isOnHold }: OnboardingTemplate) =>
  status !== 'COMPLETED' && !isBlocked && !isOnHold;

const Dashboard = observer(function Dashboard({ dashboard }: { dashboard: OnboardingDashboard }) {
  const text = useText<Key>();
  const { cards, filingCard, runsPayroll, isComplete, isSubmitted, canSign } = dashboard;
  const company = dashboard.company!;
  const templates = dashboard.progress.templates ?? [];
  const { title, subtitle, named } = headerMessage({
    templates,
    isInternalUser: company.isInternalUser,
  });
  const name = named === 'company' ? company.name : dashboard.firstName;
  const ownCards = cards.filter(({ area }) => !isLockedForUser(area));
  const ownTemplates = ownCards.map(({ template }) => template);
  const nextCard = isSubmitted ? undefined : ownCards.find(({ template }) => canContinue(template));
  // The title says that somebody has to sign. If this user can't, the page adds that they have
  // nothing left to do.
  const isForOthers = title === 'setup.home.wrapUp' && !canSign;
  const isWaiting = (named === 'user' || isForOthers) && isDoneForNow(ownTemplates, templates);
  const waitingHeader = isFirmsTurn(templates) ? 'setup.home.ourTurn' : 'setup.home.doneForNow';
  return (
    <>
      <QelUnifiedHeader
        titleKey={title}
        args={[name]}
        information={!isWaiting && text(subtitle, name)}
        autoId="vandrel.cso.dashHeader"
        actions={<InviteButton />}
      />
      {filingCard && !isComplete && (
        <LateFilingNotice caid={company.caid}>
          <QelButton
            kind="tertiary"
            size="small"
            text="setup.filing.late.change"
            onClick={() => openApp(filingCard.appId)}
          />
        </LateFilingNotice>
      )}
      {!isComplete && canSign && <AgreementBanner caid={company.caid} />}
      {runsPayroll && (
        <QelAlert
          status="SUCCESS"
          header="setup.home.runsPayroll"
          text="setup.home.runsPayroll.text"
        >
          {dashboard.progress.withoutPay.length > 0 && (
            <QelButton
              kind="tertiary"
              size="small"
              text="setup.home.toPay"
              onClick={() => openAppWithReload(company.caid, 'MissingPayrateRemediationApp')}
            />
          )}
          <QelButton
            kind="tertiary"
            size="small"
            text="setup.home.toPayroll"
            onClick={() => openAppWithReload(company.caid, 'PAYROLL_HTML')}
          />
        </QelAlert>
      )}
      {isWaiting && !runsPayroll && cards.length > 0 && (
        <QelAlert status="SUCCESS" header={waitingHeader} text={`${waitingHeader}.text`} />
      )}
      {cards.length === 0 && (
        <QelEmptyStateMessage
          icon="ico_document_list"
          title="setup.home.none"
          description="setup.home.none.text"
        />
      )}
      <div className="setup-cards">
        {cards.map((card) => (
          <TemplateCard
            key={card.template.id}
            card={card}
            isComplete={isComplete}
            isSubmitted={isSubmitted}
            isNext={card === nextCard}
          />
        ))}
        <QelCard header="setup.questions" autoId="vandrel.cso.questions">
          <div className="setup-questions">
            <RoleButton />
            <ChatButton />
          </div>
        </QelCard>
      </div>
    </>
  );
});

interface TemplateCardProps {
  card: SetupCard;
  isComplete: boolean;
  /** True if the client has submitted the whole set-up. */
  isSubmitted: boolean;
  /** True for the first area in which the user can continue. */
  isNext: boolean;
}

function TemplateCard({ card, isComplete, isSubmitted, isNext }: TemplateCardProps) {
  const text = useText<Key>();
  const { appId, area, template } = card;
  const {
    numberOfCompletedActivities: completed = 0,
    numberOfTotalActivities: total = 0,
    isOnHold,
    isBlocked,
  } = template;
  const id = `vandrel.cso.card.${area.templateName}`;
  const isFirms = isLockedForUser(area);
  const isLocked = isOnHold || isComplete || isFirms;
  const usualButtonKind = completed === total ? 'tertiary' : 'secondary';
  const open = () => {
    setupAnalytics.openSetup(area.templateName);
    openApp(appId);
  };
  const describe = () => {
    if (isFirms) return text('setup.firms.text');
    if (isComplete) return text('setup.allDone');
    if (isLocked) return text('setup.card.locked');
    if (isBlocked) return waitingText(template.activities.find((activity) => activity.isBlocked));
    if (isSubmitted) return text('setup.viewOnly.text');
    return text(template.status === 'COMPLETED' ? 'setup.allDone.text' : 'setup.card.text');
  };
  const buttonText = () => {
    if (isSubmitted) return text('setup.revisit');
    if (completed === 0) return text('setup.start');
    return text(completed < total ? 'setup.continue' : 'setup.revisit');
  };
  return (
    <QelCard
      autoId={id}
      header={
        <span className="setup-card-name">
          <QelIcon name={area.icon} />
          {text(area.title)}
        </span>
      }
      description={describe()}
      actions={
        isLocked ? (
          <QelIcon name="lock-locked" />
        ) : (
          <QelButton
            kind={isNext ? 'primary' : usualButtonKind}
            disabled={isBlocked}
            autoId={`${id}.button`}
            onClick={open}
          >
            {buttonText()}
            <span className="sr-only">{text(area.title)}</span>
          </QelButton>
        )
      }
    >
      <ProgressBar completed={isComplete ? total : completed} total={total} autoId={id} />
    </QelCard>
  );
}
