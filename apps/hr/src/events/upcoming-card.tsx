import { useController } from '@vandrel/framework/controller';
import { onBroadcast } from '@vandrel/framework/eventing';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { cardReports, cardTimings } from '../analytics/card-reports';
import { EVENTS_CHANGED } from '../data/events-service';
import { CardOf } from '../insights/card-of';
import { useStage } from '../stage/hr-stage';
import type { Key } from '../texts/en';
import { upcomingOf } from './upcoming';
import { UpcomingList } from './upcoming-list';

class UpcomingController {
  readonly load = new Load(async ({ company }: PlaceInCompany) => {
    const { days, counts } = await upcomingOf(company);
    cardTimings.endEvents(counts);
    cardReports.eventsLoaded(counts);
    return days;
  });
  connect(place: PlaceInCompany) {
    void this.load.run(place);
    return [this.load.end, onBroadcast(EVENTS_CHANGED, () => void this.load.again())];
  }
}

/** On the HR dashboard: whose days are near. */
export function UpcomingCard() {
  const text = useText<Key>();
  const stage = useStage();
  const { load } = useController(() => new UpcomingController());
  const all = <QelButton kind="tertiary" text="hr.events.calendar" onClick={() => void stage.open('hrEventsCalendarView')} />;
  return (
    <CardOf title="hr.events.upcoming" load={load} autoId="group-events-error">
      {(days) => (
        <QelCard header={text('hr.events.upcoming')} description={text('hr.events.upcomingText')} actions={all}>
          {days.length > 0 ? <UpcomingList days={days} /> : <QelEmptyStateMessage icon="calendar-event" title="hr.events.none" />}
        </QelCard>
      )}
    </CardOf>
  );
}
