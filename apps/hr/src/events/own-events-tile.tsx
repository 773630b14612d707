import { onBroadcast } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { openFrom } from '@vandrel/framework/way-back';
import { EVENTS_CHANGED } from '../data/events-service';
import type { Key } from '../texts/en';
import { ownUpcoming } from './upcoming';
import { UpcomingList } from './upcoming-list';

// The stage says itself why it stays as it is.
const openCalendar = () =>
  void openFrom('hr.toDashboard' satisfies Key, () => inject(GlobalStateService).setState({ app: 'HRO_EMP' })).catch(() => undefined);

/** On people's own dashboard: their days, and what they are invited to. */
export function OwnEventsTile() {
  const text = useText<Key>();
  const days = useTile({ load: ownUpcoming, onChange: (changed) => onBroadcast(EVENTS_CHANGED, changed) });
  return (
    days && (
      <QelCard
        header={text('hr.events.upcoming')}
        description={days.length === 0 ? text('hr.events.none') : undefined}
        actions={<QelButton kind="tertiary" text="hr.events.calendar" onClick={openCalendar} />}
      >
        {days.length > 0 && <UpcomingList days={days} />}
      </QelCard>
    )
  );
}
