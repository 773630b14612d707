import '../time-off.css';
import { type Place, PlaceContext, placeOf } from '@vandrel/framework/place';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { Fragment } from 'react';
import { type TimeOffHost, timeOffHost } from '../host';
import { Requests } from './requests';

/** The requests without the calendar beside them, for other hosts. */
export const TAAAdminTimeOffRequests = withLazyloadBoundary<{ place: Place; host: TimeOffHost }, []>(
  ({ place, host }) => (
    <PlaceContext value={place}>
      <Requests host={host} />
    </PlaceContext>
  ),
  Fragment,
  async () => {
    const place = placeOf('');
    return { place, host: await timeOffHost(place.company) };
  },
);
