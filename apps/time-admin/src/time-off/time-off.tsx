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

const textPrefix = 'vandrel.app.time.admin.timeOff';
const views = ['REQUESTS', 'CALENDAR'] as const;
type View = (typeof views)[number];

/** The tab in which managers see and decide their employees' time off. */
export function TimeOff() {
  const { load } = useController(() => loadOnce(loadTimeOffEnvironment));
  useEffect(() => calendarAnalytics.openTab(), []);
  return (
    <QelLoad load={load} header={`${textPrefix}.failed`} skeleton={<QelSkeleton rows={8} />}>
      {(environment) => <Views environment={environment} />}
    </QelLoad>
  );
}

/**
 * Returns the view that opens first. It is the list of requests for users who may approve them,
 * otherwise the calendar.
 */
const firstView = (environment: TimeOffEnvironment, place: Place): View =>
  keptScreenState('timeOffView', place) ??
  (environment.rights.canApprove ? 'REQUESTS' : 'CALENDAR');

function Views({ environment }: { environment: TimeOffEnvironment }) {
  const text = useText<Key>();
  const place = usePlace();
  // On wider screens, there is enough room for a whole month.
  const isPhone = useMedia('max-width: 439px');
  const [view, setView] = useState(() => firstView(environment, place));
  const switchView = (next: View) => {
    if (next === view) return;
    calendarAnalytics.changeView(view, next);
    setView(next);
    keepScreenState('timeOffView', place, next);
  };
  return (
    <div className="days-off">
      <h2 className="sr-only">{text(`${textPrefix}.title`)}</h2>
      <div className="days-off-head">
        <fieldset className="qel-filter-quick">
          <legend className="sr-only">{text(`${textPrefix}.view`)}</legend>
          {views.map((id) => (
            <ZrtButton
              key={id}
              data-size="small"
              data-vndlautoid={`timeOff.view.${id}`}
              aria-pressed={view === id}
              onClick={() => switchView(id)}
            >
              {text(`${textPrefix}.view.${id}`)}
            </ZrtButton>
          ))}
        </fieldset>
        {canChangeManyPeople(environment.rights) && (
          <QelButton
            text={`${textPrefix}.changeMany`}
            icon="quon-i-people-people-01"
            autoId="timeOff.batchActions"
            onClick={() => openBatch(environment.rights)}
          />
        )}
      </div>
      {view === 'REQUESTS' ? (
        <Requests environment={environment} />
      ) : (
        <Calendar key={`${isPhone}`} environment={environment} isPhone={isPhone} />
      )}
    </div>
  );
}
