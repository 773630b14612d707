import { workingCompany } from '@vandrel/framework/global-state';
import { type Place, PlaceContext, placeOf } from '@vandrel/framework/place';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { Scheduler } from '../scheduler/scheduler';
import { loadScheduleHost } from './host';
import { Schedules } from './schedules';

/**
 * The schedules are a part of the application around them, which passes the `place`. Their state is
 * stored under it.
 */
export const AdminSchedules = withLazyloadBoundary(
  ({ place }: { place: Place }) => (
    <PlaceContext value={place}>
      <Schedules />
    </PlaceContext>
  ),
  { mapLoadToProps: (place: Place = placeOf('')) => ({ place }) },
);

interface SchedulerArgs {
  /**
   * True if the user comes back from the templates. The scheduler then starts with its default
   * view.
   */
  forceDefaultView?: boolean;
}

/** The scheduler without the other views, for other hosts. */
export const ScheduleContainerStandalone = withLazyloadBoundary(Scheduler, {
  mapLoadToProps: async ({ forceDefaultView }: SchedulerArgs = {}) => ({
    forceDefaultView,
    host: await loadScheduleHost(workingCompany()),
  }),
});
