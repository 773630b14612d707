import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { loadOnce } from '@vandrel/framework/load';
import { cardAnalytics, cardTimings } from '../analytics/card-analytics';
import { EVENTS_CHANGED } from '../data/events-service';
import { LoadCard } from '../insights/load-card';
import { useStage } from '../stage/hr-stage';
import { loadUpcomingEvents } from './upcoming';
import { UpcomingList } from './upcoming-list';

async function daysOf(company: ClientSelectionItem) {
  const { days, counts } = await loadUpcomingEvents(company);
  cardTimings.endEvents(counts);
  cardAnalytics.eventsLoaded(counts);
  return days;
}

export function UpcomingCard() {
  const stage = useStage();
  const { load } = useController(() => loadOnce(daysOf, { follows: EVENTS_CHANGED }));
  const all = (
    <QelButton
      kind="tertiary"
      text="hr.events.calendar"
      onClick={() => void stage.open('hrEventsCalendarView')}
    />
  );
  return (
    <LoadCard title="hr.events.upcoming" load={load} autoId="group-events-error">
      {(days) => (
        <QelCard header="hr.events.upcoming" description="hr.events.upcomingText" actions={all}>
          {days.length > 0 ? (
            <UpcomingList days={days} />
          ) : (
            <QelEmptyStateMessage icon="calendar-event" title="hr.events.none" />
          )}
        </QelCard>
      )}
    </LoadCard>
  );
}
