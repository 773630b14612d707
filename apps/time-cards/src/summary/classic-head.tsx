import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import type { ApprovalLists } from '@vandrel/time/operations';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { sumBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { alertKinds } from './alerts';
import { type ApprovalState, idsIn } from './approval-lookup';
import { canChooseRole } from './approval-role';
import { listTitleParts } from './list-title';
import { MoreMenu } from './more-menu';
import { openRole } from './open-drawers';
import { summaryAnalytics } from './summary-analytics';
import type { SummaryController } from './summary-controller';
import { approvalTexts } from './summary-filters';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.cards';
const testIdPrefix = 'vandrel.app.time.timecardsummary';

interface PartProps {
  controller: SummaryController;
}

export const ClassicTools = observer(function ClassicTools({
  controller,
  isFullScreen,
}: PartProps & { isFullScreen: boolean }) {
  const text = useText<Key>();
  const option = (key: Key, id: string, onClick: () => unknown) => ({
    text: key,
    autoId: `${testIdPrefix}.more.${id}`,
    onClick,
  });
  return (
    <>
      <IconButton
        icon={isFullScreen ? 'screen-normal' : 'screen-full'}
        label={text(isFullScreen ? `${textPrefix}.fullScreen.leave` : `${textPrefix}.fullScreen`)}
        data-vndlautoid={`${testIdPrefix}.fullscreen`}
        onClick={() => controller.setFullScreen(!isFullScreen)}
      />
      <MoreMenu
        controller={controller}
        options={[
          option(`${textPrefix}.refresh`, 'refresh', controller.reload),
          ...(canChooseRole(controller.approver)
            ? [option(`${textPrefix}.role`, 'role', () => openRole(controller))]
            : []),
        ]}
      />
    </>
  );
});

/**
 * Shows the problems that block the payment of the period. Each alert filters the list by the
 * affected employees.
 */
export const Alerts = observer(function Alerts({ controller }: PartProps) {
  const text = useText<Key>();
  const { list, showAlert } = controller;
  const { value: counts, state, reload } = controller.alerts;
  const { attention } = list.filters.applied;
  // Without a message, it would look as if there were no problems.
  if (state === 'failed')
    return (
      <QelAlert
        status="WARNING"
        text={`${textPrefix}.alert.failed`}
        autoId={`${testIdPrefix}.alert.failed`}
      >
        <QelButton kind="tertiary" text="qel.core.label.retry" onClick={() => void reload()} />
      </QelAlert>
    );
  const shownAlerts = alertKinds.filter((alert) => counts?.[alert] && !attention.includes(alert));
  if (shownAlerts.length === 0) return null;
  return (
    <div className="time-cards-alerts">
      {shownAlerts.map((alert) => {
        const message = text(`${textPrefix}.alert.${alert}`, counts![alert]);
        return (
          <QelAlert
            key={alert}
            status={alert === 'missing' ? 'ERROR' : 'WARNING'}
            autoId={`${testIdPrefix}.alert.${alert}`}
          >
            <div>
              <span>{message}</span>
              <QelButton
                kind="tertiary"
                size="small"
                text={`${textPrefix}.alert.show`}
                autoId={`${testIdPrefix}.alert.${alert}.show`}
                onClick={() => showAlert(alert)}
              />
            </div>
            <NoticeTracker
              isError={alert === 'missing'}
              label={text(`${textPrefix}.attention.${alert}`)}
              message={message}
            />
          </QelAlert>
        );
      })}
    </div>
  );
});

/** Sends an analytics event when a notice appears. */
function NoticeTracker({
  isError,
  label,
  message,
}: {
  isError: boolean;
  label: string;
  message: string;
}) {
  useEffect(() => summaryAnalytics.showNotice(isError, label, message), [isError, label, message]);
  return null;
}

interface ListHeadProps extends PartProps {
  showsApprovals: boolean;
  onToggle(): void;
}

/**
 * The title of the list, and the number of employees by approval status. Clicking a number filters
 * the list.
 */
export const ListHead = observer(function ListHead({
  controller,
  showsApprovals,
  onToggle,
}: ListHeadProps) {
  const text = useText<Key>();
  const { approvals, list, hasTotalCount } = controller;
  const { latest, isAvailable } = approvals;
  const toggle = showsApprovals
    ? 'vandrel.app.time.admin.timecard.overview.hideapprovals'
    : 'vandrel.app.time.admin.timecard.overview.showapprovals';
  return (
    <header className="time-cards-listed">
      <h3 data-vndlautoid={`${testIdPrefix}.title`}>
        {listTitleParts(list.filters.applied)
          .map((name) => text(name as Key))
          .join(' + ')}
        {!list.isNew && hasTotalCount.get() && ` (${list.total})`}
      </h3>
      {(isAvailable || showsApprovals) && (
        <QelButton
          kind="tertiary"
          size="small"
          text={toggle satisfies Key}
          autoId={`${testIdPrefix}.approvals.toggle`}
          onClick={onToggle}
        />
      )}
      {showsApprovals && (
        <div className="time-cards-approvals">
          <Counts name="own" lists={latest?.EmployeeApprovals} filters={list.filters} />
          <Counts name="manager" lists={latest?.ManagerApprovals} filters={list.filters} />
        </div>
      )}
    </header>
  );
});

interface CountsProps {
  name: 'own' | 'manager';
  /** Undefined while they are loading. */
  lists: ApprovalLists | undefined;
  filters: SummaryController['list']['filters'];
}

const states = Object.keys(approvalTexts) as ApprovalState[];

const Counts = observer(function Counts({ name, lists, filters }: CountsProps) {
  const text = useText<Key>();
  const total = sumBy(states, (state) => idsIn(lists, state).length);
  const toggleFilter = (state: ApprovalState) => {
    const isChosen = filters.applied[name].includes(state);
    filters.edit({ [name]: isChosen ? [] : [state] });
    filters.apply(name);
  };
  return (
    <fieldset className="qel-filter-quick">
      <legend>{text(`${textPrefix}.approvals.${name}`)}</legend>
      {states.map((state) => {
        const count = lists && idsIn(lists, state).length;
        const isChosen = filters.applied[name].includes(state);
        return (
          <ZrtButton
            key={state}
            data-size="small"
            data-vndlautoid={`${testIdPrefix}.approvals.${name}.${state}`}
            aria-pressed={isChosen}
            disabled={!count && !isChosen}
            onClick={() => toggleFilter(state)}
          >
            {text(approvalTexts[state])} <strong>{count ?? '–'}</strong>
            {name === 'manager' && total > 0 && (
              <small>{Math.round((count! / total) * 100)}%</small>
            )}
          </ZrtButton>
        );
      })}
    </fieldset>
  );
});
