import type { Day } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { timeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { AdjustmentTrip } from '@vandrel/time/person-adjustments';
import type { TimePreference } from '@vandrel/time/records';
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

/** The host page can ask for the icon without text. */
function ViewTrip({ dataTestId, buttonStyling, buttonText, ...trip }: ViewTripArgs) {
  const text = useText<Key>();
  const open = () =>
    showTrip({
      account: timeAccount(),
      trip: trip.locationDetailData,
      mapId: trip.googleMapsContainerID,
      about: trip.headerSubtext,
      // Defaults to the 24-hour clock.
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
  /** The name of the step that the host measures. */
  criticalTransaction?: string;
  markLabel?: string;
  txid?: string;
  googleMapsApiReadyCallback?(): void;
}
const nothing = () => null;
/**
 * Loads the external map service for a host that draws its own maps. It draws nothing itself. If
 * the map service fails, so does loading this component. Without a map service, the callback is
 * never called.
 */
export const GoogleMapsApiInitialization = withLazyloadBoundary<object, [MapStart]>(nothing, {
  mapLoadToProps: async ({
    criticalTransaction: transaction = '',
    markLabel = '',
    txid = '',
    googleMapsApiReadyCallback,
  }) => {
    const load = () => mapService(timeAccount(), { transaction, txid });
    const maps = await (markLabel
      ? measured(markLabel, { category: 'TimeApp', tags: ['map service'] }, load)
      : load());
    if (maps) googleMapsApiReadyCallback?.();
    return {};
  },
  BusyComponent: nothing,
  ErrorComponent: nothing,
  onError(error) {
    throw error;
  },
});

/** A button that shows a paid trip, for any screen. */
export const TAAViewTripModal = withLazyloadBoundary<ViewTripArgs, [ViewTripArgs]>(ViewTrip, {
  mapLoadToProps: (given) => given,
});

export interface GeoCompanyArgs {
  tlrCAID: string;
  fromDate: Day;
  toDate: Day;
}
/** A button that shows where employees have punched on the host's days. */
export const TAAGeoCompanyModalButton = withLazyloadBoundary(PunchPlacesButton, {
  mapLoadToProps: async ({ fromDate, toDate }: GeoCompanyArgs) => {
    const account = timeAccount();
    return {
      account,
      preference: await account.preference(),
      period: { from: dayIn(fromDate), to: dayIn(toDate) },
    };
  },
});
