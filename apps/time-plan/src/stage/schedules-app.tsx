import { type Place, PlaceContext, placeOf } from '@vandrel/framework/place';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { Fragment } from 'react';
import { Scheduler } from '../scheduler/scheduler';
import type { SchedulerHost } from '../scheduler/scheduler-controller';
import { hostOf } from './host';
import { Schedules } from './schedules';

/** A part of the application around it, which tells where it stands: what somebody leaves here, they find here again. */
export const AdminSchedules = withLazyloadBoundary(
  ({ place }: { place: Place }) => (
    <PlaceContext value={place}>
      <Schedules />
    </PlaceContext>
  ),
  Fragment,
  (place: Place = placeOf('')) => ({ place }),
);

interface SchedulerArgs {
  /** Whoever comes back from the templates begins anew. */
  forceDefaultView?: boolean;
}

/** The planning of drafts alone, for other hosts. */
export const ScheduleContainerStandalone = withLazyloadBoundary<SchedulerArgs & { place: Place; host: SchedulerHost }, [SchedulerArgs?]>(
  ({ place, ...props }) => (
    <PlaceContext value={place}>
      <Scheduler {...props} />
    </PlaceContext>
  ),
  Fragment,
  async ({ forceDefaultView } = {}) => {
    const place = placeOf('');
    return { place, forceDefaultView, host: await hostOf(place.company) };
  },
);
