import { workingCompany } from '@vandrel/framework/global-state';
import { type Place, PlaceContext, placeOf } from '@vandrel/framework/place';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { Fragment } from 'react';
import { Scheduler } from '../scheduler/scheduler';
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
export const ScheduleContainerStandalone = withLazyloadBoundary(Scheduler, Fragment, async ({ forceDefaultView }: SchedulerArgs = {}) => ({
  forceDefaultView,
  host: await hostOf(workingCompany()),
}));
