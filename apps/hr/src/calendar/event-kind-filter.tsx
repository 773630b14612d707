import { QelButton } from '@vandrel/framework/kit/button';
import { QelFlyout } from '@vandrel/framework/kit/flyout';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { calendarAnalytics } from '../analytics/event-analytics';
import { eventKindDetails, type PersonEventKind, personEventKinds } from '../events/day-events';
import type { Key } from '../texts/en';
import type { CalendarController } from './calendar-controller';

const autoId = 'vandrel.app.humanresources.eventsCalendar.options';
const keys = 'vandrel.app.humanresources.components.eventsCalendarViewOptions.options';

/**
 * Lets the user choose which event types are visible. The choice takes effect when it is applied.
 */
export const EventKindFilter = observer(function EventKindFilter({
  calendar,
}: {
  calendar: CalendarController;
}) {
  const text = useText<Key>();
  const [ticked, setTicked] = useState<readonly PersonEventKind[]>([]);
  const begin = () => {
    setTicked(calendar.shownKinds);
    calendarAnalytics.openFilters(calendar.shownKinds);
  };
  const tick = (kind: PersonEventKind, isOn: boolean) =>
    setTicked(isOn ? [...ticked, kind] : ticked.filter((one) => one !== kind));
  const hiddenCount = personEventKinds.length - calendar.shownKinds.length;
  return (
    <QelFlyout
      className="events-calendar-options"
      autoId={autoId}
      header={`${keys}.header`}
      launcher={
        <QelButton
          size="small"
          icon="filter-slider"
          text={hiddenCount > 0 ? text('hr.calendar.filtered', hiddenCount) : 'hr.calendar.filter'}
        />
      }
      footer={
        <QelButton
          kind="primary"
          size="small"
          text={`${keys}.apply`}
          autoId={`${autoId}.apply`}
          onClick={() => calendar.filter(ticked)}
        />
      }
      onOpen={begin}
    >
      {personEventKinds.map((kind) => {
        const name = text(eventKindDetails[kind].plural);
        return (
          <label
            key={kind}
            className="qel-flyout-row qel-check"
            data-vndlautoid={`${autoId}.row.${name}`}
          >
            <input
              type="checkbox"
              checked={ticked.includes(kind)}
              data-vndlautoid={`${autoId}.checkbox.${name}`}
              onChange={({ target }) => tick(kind, target.checked)}
            />
            {name}
          </label>
        );
      })}
    </QelFlyout>
  );
});
