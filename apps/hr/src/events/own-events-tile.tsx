import { onBroadcast } from '@vandrel/framework/eventing';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { EVENTS_CHANGED } from '../data/events-service';
import type { Key } from '../texts/en';
import { ownUpcoming } from './upcoming';
import { UpcomingList } from './upcoming-list';

/** On people's own dashboard: their days, and what they are invited to. */
export function OwnEventsTile() {
  const text = useText<Key>();
  const days = useTile({ load: ownUpcoming, onChange: (changed) => onBroadcast(EVENTS_CHANGED, changed) });
  return (
    days && (
      <QelCard
        header={text('hr.events.upcoming')}
        description={days.length === 0 ? text('hr.events.none') : undefined}
        actions={<QelAppButton app="HRO_EMP" from="hr.toDashboard" kind="tertiary" text="hr.events.calendar" />}
      >
        {days.length > 0 && <UpcomingList days={days} />}
      </QelCard>
    )
  );
}
