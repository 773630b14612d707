import type { Day } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { timeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { AdjustmentTrip } from '@vandrel/time/person-adjustments';
import type { TimePreference } from '@vandrel/time/records';
import { Fragment } from 'react';
import { mapService } from './map-service';
import { PunchPlacesButton } from './places-dialog';
import type { Key } from './texts/en';
import { showTrip } from './trip-dialog';

export interface ViewTripArgs {
  caid: string;
  dataTestId: string;
  buttonStyling?: string;
  buttonText?: string;
  headerSubtext: string;
  googleMapsContainerID: string;
  locationDetailData: AdjustmentTrip;
  timeFormatType?: TimePreference['TimeFormatType'];
}

/** Its host may want the icon alone. */
function ViewTrip({ dataTestId, buttonStyling, buttonText, ...trip }: ViewTripArgs) {
  const text = useText<Key>();
  const open = () =>
    showTrip({
      account: timeAccount(),
      trip: trip.locationDetailData,
      mapId: trip.googleMapsContainerID,
      about: trip.headerSubtext,
      // Whoever says nothing gets the 24-hour clock.
      preference: { TimeFormatType: trip.timeFormatType ?? 0 },
      testId: dataTestId,
    });
  return (
    <QelButton
      kind="tertiary"
      size="small"
      icon="location-pin"
      className={buttonStyling}
      text={buttonText}
      autoId={`${dataTestId}.modal.button`}
      onClick={open}
    >
      {!buttonText && <span className="sr-only">{text('vandrel.app.time.card.trip.open')}</span>}
    </QelButton>
  );
}
interface MapStart {
  caid: string;
  /** Of the step that its host measures. */
  criticalTransaction?: string;
  markLabel?: string;
  txid?: string;
  googleMapsApiReadyCallback?(): void;
}
const nothing = () => null;
/**
 * Draws nothing: makes the outside map service ready for a host that draws maps of its own, and whose load fails where the service doesn't
 * answer. Where there is none, its host hears nothing.
 */
export const GoogleMapsApiInitialization = withLazyloadBoundary<object, [MapStart]>(
  nothing,
  Fragment,
  async ({ criticalTransaction: transaction = '', markLabel = '', txid = '', googleMapsApiReadyCallback }) => {
    const load = () => mapService(timeAccount(), { transaction, txid });
    const maps = await (markLabel ? measured(markLabel, { category: 'TimeApp', tags: ['map service'] }, load) : load());
    if (maps) googleMapsApiReadyCallback?.();
    return {};
  },
  {
    BusyComponent: nothing,
    ErrorComponent: nothing,
    onError(error) {
      throw error;
    },
  },
);

/** A way that is paid for, from any screen. */
export const TAAViewTripModal = withLazyloadBoundary<ViewTripArgs, [ViewTripArgs]>(ViewTrip, Fragment, (given) => given);

export interface GeoCompanyArgs {
  tlrCAID: string;
  fromDate: Day;
  toDate: Day;
}
/** Where people have punched on the days of its host. */
export const TAAGeoCompanyModalButton = withLazyloadBoundary(PunchPlacesButton, Fragment, async ({ fromDate, toDate }: GeoCompanyArgs) => {
  const account = timeAccount();
  return { account, preference: await account.preference(), period: { from: dayIn(fromDate), to: dayIn(toDate) } };
});
