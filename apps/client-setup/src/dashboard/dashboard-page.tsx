import '../setup.css';
import { useController } from '@vandrel/framework/controller';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useSubapp } from '@vandrel/framework/subapps';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { setupReports } from '../analytics/setup-reports';
import { LateFiling } from '../federal-filing/late-filing';
import { ProgressBar } from '../frame/progress-bar';
import { waitingText } from '../frame/waiting';
import { administrators, openPayroll, openSetup } from '../open';
import { isFirmsOnly } from '../setups';
import { AgreementBanner } from '../signing/agreement-banner';
import type { Key } from '../texts/en';
import { OnboardingDashboard, type SetupCard } from './dashboard';
import { headerMessage } from './header-message';
import { RoleDialog } from './role-dialog';
import { mayInvite, rolesOf } from './roles';

/** Where a new client sees what is left to do. */
export const DashboardPage = observer(function DashboardPage() {
  useSubapp();
  const dashboard = useController(() => new OnboardingDashboard());
  const { load } = dashboard.progress;
  return (
    <div className="setup-home">
      {load.value === undefined && <QelUnifiedHeader titleKey="setup.dashboard" />}
      <QelLoad load={load} header="setup.failed" skeleton={<QelSkeleton className="zrt-container" />} className="setup-home">
        {(templates) => (
          <Dashboard dashboard={dashboard} {...headerMessage({ templates, isInternalUser: dashboard.company!.isInternalUser })} />
        )}
      </QelLoad>
    </div>
  );
});

interface DashboardProps extends ReturnType<typeof headerMessage> {
  dashboard: OnboardingDashboard;
}

const Dashboard = observer(function Dashboard({ dashboard, title, subtitle, named }: DashboardProps) {
  const text = useText<Key>();
  const { company: client } = usePlace();
  const { company, cards, filing, runsPayroll, isComplete, firstName } = dashboard;
  const name = named === 'company' ? company!.name : firstName;
  const own = cards.filter(({ setup }) => !isFirmsOnly(setup));
  const next = own.find(({ template }) => template.status !== 'COMPLETED' && !template.isBlocked && !template.isOnHold);
  // The greeting says itself who goes on, but not that nothing is left for its reader.
  const isDoneForNow = named === 'user' && own.every(({ template }) => template.status === 'COMPLETED');
  return (
    <>
      <QelUnifiedHeader
        titleKey={title}
        args={[name]}
        information={!isDoneForNow && text(subtitle, name)}
        autoId="vandrel.cso.dashHeader"
        actions={
          !company!.isInternalUser &&
          mayInvite(client!) && (
            <QelButton
              icon="search_people"
              text="setup.invite"
              onClick={() => openSetup(administrators)}
              autoId="vandrel.cso.addAdminButton"
            />
          )
        }
      />
      {filing && !isComplete && (
        <LateFiling caid={company!.caid}>
          <QelButton kind="tertiary" size="small" text="setup.filing.late.change" onClick={() => openSetup(filing.app)} />
        </LateFiling>
      )}
      {!isComplete && <AgreementBanner caid={company!.caid} />}
      {runsPayroll && (
        <QelAlert status="SUCCESS" header="setup.home.runsPayroll" text="setup.home.runsPayroll.text">
          <QelButton kind="tertiary" size="small" text="setup.home.toPayroll" onClick={() => openPayroll(company!.caid)} />
        </QelAlert>
      )}
      {isDoneForNow && !runsPayroll && cards.length > 0 && (
        <QelAlert status="SUCCESS" header="setup.home.doneForNow" text="setup.home.doneForNow.text" />
      )}
      {cards.length === 0 && <QelEmptyStateMessage icon="ico_document_list" title="setup.home.none" description="setup.home.none.text" />}
      <div className="setup-cards">
        {cards.map((card) => (
          <TemplateCard key={card.template.id} {...card} isComplete={isComplete} isNext={card === next} />
        ))}
        <Questions isInternalUser={company!.isInternalUser} />
      </div>
    </>
  );
});

function TemplateCard({ app, setup, template, isComplete, isNext }: SetupCard & { isComplete: boolean; isNext: boolean }) {
  const text = useText<Key>();
  const { numberOfCompletedActivities: completed = 0, numberOfTotalActivities: total = 0, isOnHold, isBlocked } = template;
  const isFirms = isFirmsOnly(setup);
  const isLocked = isOnHold || isComplete || isFirms;
  const open = () => {
    setupReports.openSetup(setup.template);
    openSetup(app);
  };
  const about = () => {
    if (isFirms) return text('setup.firms.text');
    if (isLocked) return text('setup.card.locked');
    if (isBlocked) return waitingText(template.activities.find(({ isBlocked: isWaiting }) => isWaiting));
    return text(template.status === 'COMPLETED' ? 'setup.allDone.text' : 'setup.card.text');
  };
  const action = completed === 0 ? 'start' : completed < total ? 'continue' : 'revisit';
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
          <QelButton kind={isNext ? 'primary' : completed === total ? 'tertiary' : 'secondary'} disabled={isBlocked} onClick={open}>
            {text(`setup.${action}`)}
            <span className="sr-only">{text(setup.title)}</span>
          </QelButton>
        )
      }
    >
      <ProgressBar completed={isComplete ? total : completed} total={total} autoId={`vandrel.cso.card.${setup.template}`} />
    </QelCard>
  );
}

/** Whom to ask. */
function Questions({ isInternalUser }: { isInternalUser: boolean }) {
  const text = useText<Key>();
  const { company } = usePlace();
  const explainRole = () =>
    void inject(IVandrelDialogService).open({ view: RoleDialog, data: rolesOf(company!), closeByEscape: true, showClose: true });
  const chat = () =>
    void quon.api.loadChatDialog({ action: 'ConnectAgent', consumer: 'CSO' }).catch(logAndSwallow('Failed to load chat dialog:'));
  return (
    <QelCard header={text('setup.questions')} autoId="vandrel.cso.questions">
      <div className="setup-questions">
        {!isInternalUser && <QelButton icon="search_people" text="setup.role" onClick={explainRole} />}
        <QelButton icon="chat-chatbot" text="setup.chat" onClick={chat} />
      </div>
    </QelCard>
  );
}
