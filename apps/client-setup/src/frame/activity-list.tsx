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
  isOpen,
  type ListedActivity,
  useSetupController,
} from './setup-controller';
import { waitingText } from './waiting';

const toDashboard = () => openApp(dashboardAppId);

export const ActivityList = observer(function ActivityList() {
  const text = useText<Key>();
  const {
    setup,
    template,
    company,
    progress,
    activities,
    isDone,
    isSubmitted,
    areRightsUnknown,
    loadRights,
  } = useSetupController();
  const { numberOfCompletedActivities: completed = 0, numberOfTotalActivities: total = 0 } =
    template ?? {};
  const next = activities.find(({ state }) => state === 'continue' || state === 'start');
  return (
    <>
      <QelUnifiedHeader
        titleKey={setup.title}
        autoId="vandrel.cso.activities"
        breadcrumb={<BackLink text="setup.dashboard" onClick={toDashboard} />}
        actions={<ChatButton pageId={setup.autoIds?.[1]} />}
      />
      {areRightsUnknown && (
        <QelAlert status="WARNING" text="setup.roleUnknown">
          <QelButton
            kind="tertiary"
            size="small"
            text="qel.core.label.retry"
            onClick={() => void loadRights()}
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
              header={
                isDone
                  ? 'setup.allDone'
                  : text(setup.listTitle, company!.name.trim() || text('setup.someCompany'))
              }
              description={
                isSubmitted
                  ? 'setup.submitted.text'
                  : isDone
                    ? 'setup.allDone.text'
                    : 'setup.list.text'
              }
              actions={
                isDone && (
                  <QelButton kind="primary" text="setup.toDashboard" onClick={toDashboard} />
                )
              }
            >
              <ProgressBar completed={completed} total={total} autoId="vandrel.cso.activities" />
              <QelCardList className="setup-activities">
                {activities.map((one) => (
                  <ActivityRow key={one.name} {...one} isNext={one === next} />
                ))}
              </QelCardList>
            </QelCard>
          )
        }
      </QelLoad>
    </>
  );
});

const ActivityRow = observer(function ActivityRow({
  name,
  title,
  text: about,
  icon,
  activity,
  state,
  isNext,
}: ListedActivity & { isNext: boolean }) {
  const text = useText();
  const frame = useSetupController();
  const isUrgent = activity.status === 'ACTION_NEEDED' && isOpen(state) && state !== 'viewed';
  const open = () => {
    setupAnalytics.openActivity(frame.setup.template, name);
    void frame.open(name);
  };
  const reason = activity.tasks?.find(
    ({ onHoldDescription }) => onHoldDescription,
  )?.onHoldDescription;
  const isHeld = reason !== undefined && signingHoldReasons.includes(reason);
  const usual =
    state === 'waiting' ? (reason ?? waitingText(activity)) : text(reasons[state] ?? about);
  const why = isHeld ? text(`setup.hold.${reason}`) : usual;
  return (
    <li {...autoIdProps(`vandrel.cso.activity.${name}`)}>
      <div className="setup-activity-name" data-done={activity.status === 'COMPLETED' || undefined}>
        <QelIcon name={activity.status === 'COMPLETED' ? 'notification-checked' : icon} />
        <div>
          <strong>{text(title)}</strong>
          <small>{why}</small>
        </div>
      </div>
      {isUrgent && (
        <QelStatusIndicator
          statusType="ERROR"
          text="setup.actionNeeded"
          autoId={`vandrel.cso.activity.${name}.actionNeeded`}
        />
      )}
      {badges[state] && <QelStatusIndicator statusType="NEUTRAL" text={badges[state]} />}
      {isOpen(state) ? (
        <QelButton
          kind={
            isNext
              ? 'primary'
              : state === 'revisit' || state === 'viewed'
                ? 'tertiary'
                : 'secondary'
          }
          autoId={`vandrel.cso.activity.${name}.button`}
          onClick={open}
        >
          {text(
            `setup.${isUrgent ? 'continue' : state === 'viewed' ? 'revisit' : (state as 'start')}`,
          )}
          <span className="sr-only">{text(title)}</span>
        </QelButton>
      ) : (
        !badges[state] && <QelIcon name="lock-locked" />
      )}
    </li>
  );
});

/** Why the user can't work on an activity. */
const reasons: Partial<Record<ActivityState, Key>> = {
  locked: 'setup.locked',
  hidden: 'setup.locked',
  unseen: 'setup.viewOnlyPending',
  ineligible: 'setup.ineligible',
  over: 'setup.submitted.open',
};
const badges: Partial<Record<ActivityState, Key>> = {
  hidden: 'setup.noAccess',
  viewed: 'setup.viewOnly',
  unseen: 'setup.viewOnly',
};
