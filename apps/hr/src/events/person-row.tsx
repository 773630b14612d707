import './events.css';
import { daysBetween, today } from '@vandrel/core/day';
import { initials } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { usePlace } from '@vandrel/framework/place';
import { calendarAnalytics } from '../analytics/event-analytics';
import { eventKinds, workerStatuses, workerTypes } from '../data/codes';
import type { PersonEvent } from '../data/records';
import { dayOf, firstNameOf, nameOf } from './day-events';
import { openPersonOf, useMayOpenPeople } from './open-person';

/**
 * Shows the employee whom an event is about. Users who manage employees can open the record from
 * here, or for a raise, the pay.
 */
export function PersonRow({ event, autoId }: { event: PersonEvent; autoId?: string }) {
  const { company } = usePlace();
  const mayOpen = useMayOpenPeople();
  const { worker, type } = event;
  const name = nameOf(event);
  const open = (view: 'overview' | 'pay') => {
    const days = daysBetween(today(), dayOf(event)!);
    calendarAnalytics.openPerson(
      view === 'pay',
      days,
      worker?.workerType,
      worker?.workerEnterpriseId,
    );
    if (company) openPersonOf(event, company, view);
  };
  return (
    <li data-vndlautoid={autoId}>
      <span className="hr-person">
        <QelAvatar
          size="small"
          initials={initials(event.lastName, firstNameOf(event)).toUpperCase()}
        />
        {mayOpen && name ? (
          <QelButton kind="tertiary" size="small" text={name} onClick={() => open('overview')} />
        ) : (
          <span>{name}</span>
        )}
      </span>
      <Status event={event} />
      {mayOpen && type === eventKinds.nextRaise && (
        <QelButton size="small" text="hr.events.pay" onClick={() => open('pay')} />
      )}
    </li>
  );
}

function Status({ event: { worker } }: { event: PersonEvent }) {
  if (worker?.statusType === workerStatuses.inactive)
    return <QelStatusIndicator statusType="WAITING" text="hr.status.inactive" />;
  const isContractor = [workerTypes.independentContractor, workerTypes.companyContractor].some(
    (type) => type === worker?.workerType,
  );
  return (
    isContractor &&
    worker?.statusType === workerStatuses.active && (
      <QelStatusIndicator statusType="INFORMATION" text="hr.status.contractor" />
    )
  );
}
