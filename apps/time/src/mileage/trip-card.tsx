import './mileage.css';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { tripStates } from '@vandrel/time/codes';
import { type MileageTripState, mostStops } from '@vandrel/time/mileage';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import type { PointKind } from './pending-trip-point';
import type { Key } from './texts/en';
import { type TripCapture, tripCaptureOf } from './trip-capture';

const area = 'app.time.employee.mileageCalculator';
const { NONE, UNDER_WAY, ENDED, SUBMITTED } = tripStates;

/**
 * Returns false for the firm's staff, because they would record their own location, and for desktop
 * computers, which don't travel.
 */
export const canRecordTrips = ({ isSupport }: TimeAccount): boolean =>
  !isSupport && !DeviceProfile.isDesktop;

/** Records a business trip on the way. */
export const TripCard = observer(function TripCard({ account }: { account: TimeAccount }) {
  const capture = useController(() => tripCaptureOf(account));
  const { trip } = capture;
  // Most employees can't record trips, so nothing is shown until this is known.
  const isUnknown = trip.state === 'loading' && !trip.value;
  if (isUnknown || trip.value === null) return null;
  return (
    <QelCard header={`${area}.title`} className="trip" autoId={area}>
      <QelLoad load={trip} header={`${area}.failed`}>
        {(state) => state && <Trip capture={capture} state={state} />}
      </QelLoad>
    </QelCard>
  );
});

interface PartProps {
  capture: TripCapture;
  state: MileageTripState;
}

/**
 * The actions for each state. They are drawn by position, so that the focus stays in the same
 * place.
 */
const points: Partial<Record<number, readonly PointKind[]>> = {
  [NONE]: ['start'],
  [SUBMITTED]: ['start'],
  [UNDER_WAY]: ['stop', 'end'],
  [ENDED]: [],
};
/** For unknown states, all actions are offered. */
const allPoints: readonly PointKind[] = ['start', 'stop', 'end'];

const Trip = observer(function Trip({ capture, state }: PartProps) {
  const text = useText<Key>();
  const {
    runningAction,
    pendingPoint,
    isLocationOff,
    failure,
    addPoint,
    tryAgain,
    openSummary,
    confirmAndCancel,
  } = capture;
  const container = useRef<HTMLDivElement>(null);
  const { TripState, TotalDistance } = state;
  const isUnderWay = TripState === UNDER_WAY;
  const knownPoints = points[TripState];
  const focusCardAfter = async (work: Promise<void>) => {
    await work;
    // If the focused button has disappeared, the card gets the focus.
    if (document.activeElement === document.body) container.current?.focus({ preventScroll: true });
  };
  const statusText = () => {
    if (TripState === NONE || !knownPoints) return text(`${area}.start.text`);
    const miles = TotalDistance?.toFixed(2) ?? '–';
    return text(TripState === ENDED ? `${area}.ended` : `${area}.startNew.text`, miles);
  };
  const labels: Record<PointKind, Key> = {
    start: TripState === SUBMITTED ? `${area}.startNew.trip` : `${area}.start.trip`,
    stop: `${area}.add-stop`,
    end: `${area}.end-trip`,
  };
  // True while a point waits to be sent and no request is running for it.
  const isPointPending =
    pendingPoint !== undefined && (!runningAction || runningAction === 'cancel');
  const canContinue = !isLocationOff && !isPointPending;
  return (
    <div ref={container} tabIndex={-1} className="trip-content">
      {isUnderWay && <TripStatus capture={capture} state={state} />}
      {failure && <QelAlert status="ERROR" text={failure} autoId={`${area}.error`} />}
      {isPointPending && <PendingPointAlert capture={capture} />}
      {isLocationOff && !pendingPoint && (
        <QelAlert
          status="WARNING"
          header={`${area}.locationOff.title`}
          text={`${area}.locationOff.text`}
          autoId={`${area}.allow-location-services`}
        >
          <QelButton
            size="small"
            text="qel.core.label.retry"
            autoId={`${area}.allow-location-services.retry`}
            onClick={tryAgain}
          />
        </QelAlert>
      )}
      {canContinue && !isUnderWay && <p>{statusText()}</p>}
      {canContinue && (
        <div className="trip-buttons">
          {(knownPoints ?? allPoints).map((kind, index) => (
            <QelButton
              key={index}
              kind={kind === 'stop' ? 'primary' : 'secondary'}
              text={labels[kind]}
              autoId={labels[kind]}
              disabled={kind === 'stop' && state.StopsRemaining === 0}
              loading={runningAction === kind}
              waiting={runningAction !== undefined && runningAction !== kind}
              onClick={() => void focusCardAfter(addPoint(kind))}
            />
          ))}
          {(TripState === ENDED || !knownPoints) && (
            <QelButton
              kind="primary"
              text={`${area}.review`}
              autoId={`${area}.review`}
              onClick={openSummary}
            />
          )}
        </div>
      )}
      {isUnderWay && (
        <div className="trip-controls">
          <QelButton
            kind="tertiary"
            text={`${area}.add-stop.trip-controls.trip-details`}
            autoId={`${area}.add-stop.trip-controls.trip-details`}
            waiting={runningAction !== undefined}
            onClick={openSummary}
          />
          <QelButton
            kind="tertiary"
            destructive
            text={`${area}.add-stop.trip-controls.cancel-trip`}
            autoId={`${area}.add-stop.trip-controls.cancel-trip`}
            loading={runningAction === 'cancel'}
            waiting={runningAction !== undefined && runningAction !== 'cancel'}
            onClick={() => void focusCardAfter(confirmAndCancel(state))}
          />
        </div>
      )}
    </div>
  );
});

const TripStatus = observer(function TripStatus({
  capture: { currentAddress, isInaccurate },
  state,
}: PartProps) {
  const text = useText<Key>();
  const { LastAddress, StopsAdded, StopsRemaining, TotalDistance } = state;
  return (
    <>
      <div className="trip-standing" data-vndlautoid={`${area}.standing`}>
        <strong role="status">{text(`${area}.underWay`)}</strong>
        <dl>
          <div>
            <dt>{text(`${area}.stops`)}</dt>
            <dd>{StopsAdded}</dd>
          </div>
          <div>
            <dt>{text(`${area}.miles`)}</dt>
            <dd>{TotalDistance?.toFixed(2) ?? '–'}</dd>
          </div>
          <div className="trip-wide">
            <dt>{text(`${area}.last`)}</dt>
            <dd>{LastAddress}</dd>
          </div>
          {currentAddress && currentAddress !== LastAddress && (
            <div className="trip-wide">
              <dt>{text(`${area}.here`)}</dt>
              <dd>{currentAddress}</dd>
            </div>
          )}
        </dl>
      </div>
      {StopsRemaining === 0 && (
        <QelAlert status="INFORMATION" text={text(`${area}.full`, mostStops)} />
      )}
      {isInaccurate && <QelAlert status="WARNING" text={`${area}.inaccurate`} />}
    </>
  );
});

/**
 * Shows the point that couldn't be sent. No other point can be added before it, because the order
 * would be wrong.
 */
function PendingPointAlert({
  capture: { sendPendingPoint, dropPendingPoint },
}: {
  capture: TripCapture;
}) {
  return (
    <QelAlert
      status="WARNING"
      header={`${area}.held.title`}
      text={`${area}.held.text`}
      autoId={`${area}.held`}
    >
      <div className="trip-controls">
        <QelButton
          size="small"
          text={`${area}.held.save`}
          autoId={`${area}.held.save`}
          onClick={() => void sendPendingPoint()}
        />
        <QelButton
          size="small"
          kind="tertiary"
          text={`${area}.held.drop`}
          autoId={`${area}.held.drop`}
          onClick={dropPendingPoint}
        />
      </div>
    </QelAlert>
  );
}
