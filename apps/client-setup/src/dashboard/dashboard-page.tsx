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
import { isSubmitted } from '../frame/progress';
import { ProgressBar } from '../frame/progress-bar';
import { waitingText } from '../frame/waiting';
import { openAppWithReload } from '../open';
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
        {(templates) => (
          <Dashboard
            dashboard={dashboard}
            {...headerMessage({ templates, isInternalUser: dashboard.company!.isInternalUser })}
          />
        )}
      </QelLoad>
    </div>
  );
});

interface DashboardProps extends ReturnType<typeof headerMessage> {
  dashboard: OnboardingDashboard;
}

const Dashboard = observer(function Dashboard({
  dashboard,
  title,
  subtitle,
  named,
}: DashboardProps) {
  const text = useText<Key>();
  const { company, cards, filingCard, runsPayroll, isComplete, firstName } = dashboard;
  const name = named === 'company' ? company!.name : firstName;
  const own = cards.filter(({ setup }) => !isLockedForUser(setup));
  const isSent = !company!.isInternalUser && isSubmitted(dashboard.progress.templates ?? []);
  const next = isSent
    ? undefined
    : own.find(
        ({ template }) =>
          template.status !== 'COMPLETED' && !template.isBlocked && !template.isOnHold,
      );
  const all = dashboard.progress.templates ?? [];
  const ofReader = own.map(({ template }) => template);
  // The title says who has to sign. This text adds that the user has nothing left to do.
  const isOthers = title === 'setup.home.wrapUp' && !dashboard.canSign;
  const isWaiting = (named === 'user' || isOthers) && isDoneForNow(ofReader, all);
  const turn = isFirmsTurn(all) ? 'ourTurn' : 'doneForNow';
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
        <LateFilingNotice caid={company!.caid}>
          <QelButton
            kind="tertiary"
            size="small"
            text="setup.filing.late.change"
            onClick={() => openApp(filingCard.appId)}
          />
        </LateFilingNotice>
      )}
      {!isComplete && dashboard.canSign && <AgreementBanner caid={company!.caid} />}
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
              onClick={() => openAppWithReload(company!.caid, 'MissingPayrateRemediationApp')}
            />
          )}
          <QelButton
            kind="tertiary"
            size="small"
            text="setup.home.toPayroll"
            onClick={() => openAppWithReload(company!.caid, 'PAYROLL_HTML')}
          />
        </QelAlert>
      )}
      {isWaiting && !runsPayroll && cards.length > 0 && (
        <QelAlert status="SUCCESS" header={`setup.home.${turn}`} text={`setup.home.${turn}.text`} />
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
            {...card}
            isComplete={isComplete}
            isSent={isSent}
            isNext={card === next}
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

interface TemplateCardProps extends SetupCard {
  isComplete: boolean;
  /** True if the client has submitted the whole set-up. */
  isSent: boolean;
  isNext: boolean;
}

function TemplateCard({ appId, setup, template, isComplete, isSent, isNext }: TemplateCardProps) {
  const text = useText<Key>();
  const {
    numberOfCompletedActivities: completed = 0,
    numberOfTotalActivities: total = 0,
    isOnHold,
    isBlocked,
  } = template;
  const isFirms = isLockedForUser(setup);
  const isLocked = isOnHold || isComplete || isFirms;
  const open = () => {
    setupAnalytics.openSetup(setup.template);
    openApp(appId);
  };
  const about = () => {
    if (isFirms) return text('setup.firms.text');
    if (isComplete) return text('setup.allDone');
    if (isLocked) return text('setup.card.locked');
    if (isBlocked)
      return waitingText(template.activities.find(({ isBlocked: isWaiting }) => isWaiting));
    if (isSent) return text('setup.viewOnly.text');
    return text(template.status === 'COMPLETED' ? 'setup.allDone.text' : 'setup.card.text');
  };
  const action = isSent
    ? 'revisit'
    : completed === 0
      ? 'start'
      : completed < total
        ? 'continue'
        : 'revisit';
  return (
    <QelCard
      autoId={`vandrel.cso.card.${setup.template}`}
      header={
        <span className="setup-card-name">
          <QelIcon name={setup.icon} />
          {text(setup.title)}
        </span>
      }
      description={about()}
      actions={
        isLocked ? (
          <QelIcon name="lock-locked" />
        ) : (
          <QelButton
            kind={isNext ? 'primary' : completed === total ? 'tertiary' : 'secondary'}
            disabled={isBlocked}
            autoId={`vandrel.cso.card.${setup.template}.button`}
            onClick={open}
          >
            {text(`setup.${action}`)}
            <span className="sr-only">{text(setup.title)}</span>
          </QelButton>
        )
      }
    >
      <ProgressBar
        completed={isComplete ? total : completed}
        total={total}
        autoId={`vandrel.cso.card.${setup.template}`}
      />
    </QelCard>
  );
}
