import './time-off.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { type Place, usePlace } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { useEffect, useState } from 'react';
import { canChangeManyPeople, openBatch } from './batch/flags';
import { Calendar } from './calendar/calendar';
import { calendarAnalytics } from './calendar-analytics';
import { loadTimeOffEnvironment, type TimeOffEnvironment } from './environment';
import { Requests } from './requests/requests';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.timeOff';
const views = ['REQUESTS', 'CALENDAR'] as const;
type View = (typeof views)[number];

/** The tab in which managers see and decide their employees' time off. */
export function TimeOff() {
  const { load } = useController(() => loadOnce(loadTimeOffEnvironment));
  useEffect(() => calendarAnalytics.openTab(), []);
  return (
    <QelLoad load={load} header={`${idPrefix}.failed`} skeleton={<QelSkeleton rows={8} />}>
      {(host) => <Views host={host} />}
    </QelLoad>
  );
}

/**
 * Returns the view that opens first. It is the list of requests for users who may approve them,
 * otherwise the calendar.
 */
const firstView = (host: TimeOffEnvironment, place: Place): View =>
  keptScreenState('timeOffView', place) ?? (host.rights.canApprove ? 'REQUESTS' : 'CALENDAR');

function Views({ host }: { host: TimeOffEnvironment }) {
  const text = useText<Key>();
  const place = usePlace();
  // On wider screens, there is enough room for a whole month.
  const isPhone = useMedia('max-width: 439px');
  const [view, setView] = useState(() => firstView(host, place));
  const turn = (next: View) => {
    if (next === view) return;
    calendarAnalytics.changeView(view, next);
    setView(next);
    keepScreenState('timeOffView', place, next);
  };
  return (
    <div className="days-off">
      <h2 className="sr-only">{text(`${idPrefix}.title`)}</h2>
      <div className="days-off-head">
        <fieldset className="qel-filter-quick">
          <legend className="sr-only">{text(`${idPrefix}.view`)}</legend>
          {views.map((one) => (
            <ZrtButton
              key={one}
              data-size="small"
              data-vndlautoid={`timeOff.view.${one}`}
              aria-pressed={view === one}
              onClick={() => turn(one)}
            >
              {text(`${idPrefix}.view.${one}`)}
            </ZrtButton>
          ))}
        </fieldset>
        {canChangeManyPeople(host.rights) && (
          <QelButton
            text={`${idPrefix}.changeMany`}
            icon="quon-i-people-people-01"
            autoId="timeOff.batchActions"
            onClick={() => openBatch(host.rights)}
          />
        )}
      </div>
      {view === 'REQUESTS' ? (
        <Requests host={host} />
      ) : (
        <Calendar key={`${isPhone}`} host={host} isPhone={isPhone} />
      )}
    </div>
  );
}
