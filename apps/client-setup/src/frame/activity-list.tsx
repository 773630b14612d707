import { autoIdProps } from '@vandrel/framework/auto-id';
import { openApp } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { setupAnalytics } from '../analytics/setup-analytics';
import { signingHoldReasons } from '../codes';
import { dashboardAppId } from '../open';
import type { Key } from '../texts/en';
import { ChatButton } from './chat-button';
import { ProgressBar } from './progress-bar';
import {
  type ActivityState,
  canBeOpened,
  type ListedActivity,
  useSetupController,
} from './setup-controller';
import { waitingText } from './waiting';

const toDashboard = () => openApp(dashboardAppId);

export const ActivityList = observer(function ActivityList() {
  const text = useText<Key>();
  const {
    area,
    template,
    company,
    progress,
    activities,
    isDone,
    isSubmitted,
    areRightsUnknown,
    ensureRightsLoaded,
  } = useSetupController();
  const { numberOfCompletedActivities: completed = 0, numberOfTotalActivities: total = 0 } =
    template ?? {};
  const nextActivity = activities.find(({ state }) => state === 'continue' || state === 'start');
  const companyName = company?.name.trim() || text('setup.someCompany');
  const usualDescription = isDone ? 'setup.allDone.text' : 'setup.list.text';
  return (
    <>
      <QelUnifiedHeader
        titleKey={area.title}
        autoId="vandrel.cso.activities"
        breadcrumb={<BackLink text="setup.dashboard" onClick={toDashboard} />}
        actions={<ChatButton pageId={area.autoIds?.page} />}
      />
      {areRightsUnknown && (
        <QelAlert status="WARNING" text="setup.roleUnknown">
          <QelButton
            kind="tertiary"
            size="small"
            text="qel.core.label.retry"
            onClick={() => void ensureRightsLoaded()}
          />
        </QelAlert>
      )}
      <QelLoad load={progress.load} header="setup.failed">
        {() =>
          activities.length === 0 ? (
            <QelEmptyStateMessage
              icon="ico_document_list"
              title="setup.none"
              description="setup.none.text"
            />
          ) : (
            <QelCard
              header={isDone ? 'setup.allDone' : text(area.listTitle, companyName)}
              description={isSubmitted ? 'setup.submitted.text' : usualDescription}
              actions={
                isDone && (
                  <QelButton kind="primary" text="setup.toDashboard" onClick={toDashboard} />
                )
              }
            >
              <ProgressBar completed={completed} total={total} autoId="vandrel.cso.activities" />
              <QelCardList className="setup-activities">
                {activities.map((listed) => (
                  <ActivityRow key={listed.name} listed={listed} isNext={listed === nextActivity} />
                ))}
              </QelCardList>
            </QelCard>
          )
        }
      </QelLoad>
    </>
  );
});

interface ActivityRowProps {
  listed: ListedActivity;
  /** True for the first activity that the user can start or continue. */
  isNext: boolean;
}

const ActivityRow = observer(function ActivityRow({ listed, isNext }: ActivityRowProps) {
  const text = useText();
  const setup = useSetupController();
  const { name, title, icon, activity, state } = listed;
  const id = `vandrel.cso.activity.${name}`;
  const isDone = activity.status === 'COMPLETED';
  const isUrgent =
    activity.status === 'ACTION_NEEDED' && canBeOpened(state) && state !== 'viewOnly';
  const usualButtonKind = state === 'revisit' || state === 'viewOnly' ? 'tertiary' : 'secondary';
  const open = () => {
    setupAnalytics.openActivity(setup.area.templateName, name);
    void setup.open(name);
  };
  const describe = () => {
    const taskOnHold = activity.tasks?.find(({ onHoldDescription }) => onHoldDescription);
    const holdReason = taskOnHold?.onHoldDescription;
    if (holdReason && signingHoldReasons.includes(holdReason))
      return text(`setup.hold.${holdReason}`);
    if (state === 'waiting') return holdReason ?? waitingText(activity);
    return text(reasons[state] ?? listed.text);
  };
  return (
    <li {...autoIdProps(id)}>
      <div className="setup-activity-name" data-done={isDone || undefined}>
        <QelIcon name={isDone ? 'notification-checked' : icon} />
        <div>
          <strong>{text(title)}</strong>
          <small>{describe()}</small>
        </div>
      </div>
      {isUrgent && (
        <QelStatusIndicator
          statusType="ERROR"
          text="setup.actionNeeded"
          autoId={`${id}.actionNeeded`}
        />
      )}
      {badges[state] && <QelStatusIndicator statusType="NEUTRAL" text={badges[state]} />}
      {canBeOpened(state) ? (
        <QelButton
          kind={isNext ? 'primary' : usualButtonKind}
          autoId={`${id}.button`}
          onClick={open}
        >
          {text(isUrgent ? 'setup.continue' : buttonTexts[state]!)}
          <span className="sr-only">{text(title)}</span>
        </QelButton>
      ) : (
        !badges[state] && <QelIcon name="lock-locked" />
      )}
    </li>
  );
});

const buttonTexts: Partial<Record<ActivityState, Key>> = {
  start: 'setup.start',
  continue: 'setup.continue',
  revisit: 'setup.revisit',
  viewOnly: 'setup.revisit',
};
/** Why the user can't work on an activity. */
const reasons: Partial<Record<ActivityState, Key>> = {
  locked: 'setup.locked',
  hidden: 'setup.locked',
  viewOnlyLater: 'setup.viewOnlyPending',
  ineligible: 'setup.ineligible',
  tooLate: 'setup.submitted.open',
};
const badges: Partial<Record<ActivityState, Key>> = {
  hidden: 'setup.noAccess',
  viewOnly: 'setup.viewOnly',
  viewOnlyLater: 'setup.viewOnly',
};
