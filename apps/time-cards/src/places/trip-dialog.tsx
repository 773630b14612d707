import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { stopTimeText, totalMiles } from '@vandrel/time/mileage';
import type { AdjustmentTrip } from '@vandrel/time/person-adjustments';
import type { TimePreference } from '@vandrel/time/records';
import { useMemo } from 'react';
import { PlacesMap } from './map';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.trip';

export interface TripDialogData {
  account: TimeAccount;
  trip: AdjustmentTrip;
  mapId: string;
  /** The date of the trip, as a day or a ready text. */
  about?: string;
  preference: Pick<TimePreference, 'TimeFormatType'>;
  testId: string;
}

export const showTrip = (data: TripDialogData) =>
  void openDialog(TripDialog, data, { width: 560, showClose: true });

function TripDialog({
  data: { account, trip, mapId, about = '', preference, testId },
}: DialogProps<TripDialogData>) {
  const text = useText<Key>();
  const dates = useDates();
  const spots = useMemo(
    () =>
      (trip.Route ?? []).map((stop) => ({
        stop,
        latitude: stop.Location.lat,
        longitude: stop.Location.lng,
      })),
    [trip],
  );
  const stops = spots.map(({ stop }) => stop);
  const isDate = /^\d{4}-\d\d-\d\d/.test(about);
  return (
    <DialogFrame title={`${textPrefix}.title`} testId={testId}>
      <p>{isDate ? dates.day(dayIn(about), 'weekday') : about}</p>
      <PlacesMap
        account={account}
        id={mapId}
        spots={spots}
        isRoute
        nameOf={(group) => group.map(({ stop }) => stop.Address).join('; ')}
      />
      {stops.length > 0 && (
        <>
          <ol className="places-trip">
            {stops.map((stop, index) => (
              <li key={index}>
                {stop.Address}{' '}
                <small>
                  {[
                    stopTimeText(stop, stops, preference),
                    index > 0 && text(`${textPrefix}.miles`, stop.Distance),
                  ]
                    .filter(Boolean)
                    .join(', ')}
                </small>
              </li>
            ))}
          </ol>
          <p>
            <strong>{text(`${textPrefix}.total`, totalMiles(stops))}</strong>
          </p>
        </>
      )}
    </DialogFrame>
  );
}
