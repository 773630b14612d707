import { type Place, PlaceContext, placeOf } from '@vandrel/framework/place';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { Fragment } from 'react';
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
