import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useTile } from '@vandrel/framework/tile';
import { EVENTS_CHANGED } from '../data/events-service';
import { ownUpcoming } from './upcoming';
import { UpcomingList } from './upcoming-list';

/** Shows on the employee's dashboard their own events, and those to which they are invited. */
export function OwnEventsTile() {
  const days = useTile({ load: ownUpcoming, follows: EVENTS_CHANGED });
  return (
    days && (
      <QelCard
        header="hr.events.upcoming"
        description={days.length === 0 ? 'hr.events.none' : undefined}
        actions={
          <QelAppButton
            app="HRO_EMP"
            from="hr.toDashboard"
            kind="tertiary"
            text="hr.events.calendar"
          />
        }
      >
        {days.length > 0 && <UpcomingList days={days} />}
      </QelCard>
    )
  );
}
