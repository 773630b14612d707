import { afterDoubleTap } from '@vandrel/framework/double-click-guard';
import { DrawerManager, openDrawer } from '@vandrel/framework/drawers';
import { DataError, isMissing, UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { LOCATION_OFF_ERROR, MapsAdapter } from '@vandrel/framework/maps';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import {
  isUnknownUserError,
  refusalTextOf,
  type TimeAccount,
  TimeRefusal,
  undefinedIfMissing,
} from '@vandrel/time/account';
import { mileageSources, tripStates } from '@vandrel/time/codes';
import { YesNoMessage } from '@vandrel/time/messages';
import { isLow, loadTripTypes, type MileageTripState, milesOf } from '@vandrel/time/mileage';
import type { TimeOperations } from '@vandrel/time/operations';
import { reaction } from 'mobx';
import { askToAcceptLocation } from './accuracy-prompt';
import { mileageAnalytics, mileagePromptTexts } from './mileage-analytics';
import { hasArrived, type PendingTripPoint, type PointKind } from './pending-trip-point';
import type { Key } from './texts/en';

const { UNDER_WAY, ENDED } = tripStates;

type TripAction = PointKind | 'cancel';

const toasts: Record<PointKind, Key | undefined> = {
  start: 'app.time.employee.mileageCalculator.start-trip-toast',
  stop: 'app.time.employee.mileageCalculator.add-stop-toast',
  end: undefined,
};

/**
 * Records a business trip from stop to stop. The service stores the trip. This object lives as long
 * as the page, because the user can switch between screens.
 */
export class TripCapture {
  private readonly maps = inject(MapsAdapter);
  private readonly storage = inject(LocalStorage);
  /** `null` if the employee can't record trips. */
  readonly trip = new Load(() => this.loadTrip());
  /** The action that is running. Other actions have to wait for it. */
  runningAction: TripAction | undefined = undefined;
  pendingPoint: PendingTripPoint | undefined = undefined;
  isLocationOff = false;
  /** The address of the current location, if the map service knows it. */
  currentAddress: string | undefined = undefined;
  isInaccurate = false;
  /** A text key, or the service's own text. */
  failure: string | undefined = undefined;
  private screenCount = 0;
  private readonly request = new IdempotentRequest();
  /** The id of the finished trip whose summary has already been opened. */
  private shownTrip = 0;
  private readonly pendingPointKey: string;

  constructor(readonly account: TimeAccount) {
    this.pendingPointKey = `heldTripPoint ${account.caid}`;
    this.pendingPoint = this.storage.get<PendingTripPoint>(this.pendingPointKey);
    observed(this);
  }

  connect() {
    this.screenCount += 1;
    void this.trip.clearAndLoad();
    // Each screen needs its own function, because the next screen can open before the last one
    // closes.
    const onOnline = () => void this.sendPendingPoint();
    window.addEventListener('online', onOnline);
    return [
      reaction(() => this.trip.value, this.onTripChange),
      this.maps.onLocationSettingChange(this.tryAgain),
      () => {
        window.removeEventListener('online', onOnline);
        this.screenCount -= 1;
        if (this.screenCount === 0) this.trip.end();
      },
    ];
  }

  /** Records the current location as the start, a stop or the end of the trip. */
  async addPoint(kind: PointKind): Promise<void> {
    const state = this.trip.value;
    if (!state || this.pendingPoint) return;
    if (kind === 'stop' && state.StopsRemaining === 0) return;
    await this.run(kind, async () => {
      if (kind === 'start') mileageAnalytics.startTrip();
      const position = await this.maps.currentPosition();
      const point = {
        kind,
        position,
        trip: state.MileageCalculationDataID,
        stops: state.StopsAdded,
      };
      this.setPendingPoint(point);
      // The trip may have continued on another phone. The new point comes after those.
      const currentState = await this.readState();
      this.setPendingPoint({ ...point, stops: currentState.StopsAdded });
      await this.send(this.pendingPoint!, currentState);
    });
  }

  /** Sends the point that couldn't be sent before, with its original location. */
  async sendPendingPoint(): Promise<void> {
    const point = this.pendingPoint;
    if (!point) return;
    await this.run(point.kind, async () => {
      const currentState = await this.readState();
      await this.send(point, currentState);
    });
  }
  dropPendingPoint() {
    this.setPendingPoint(undefined);
    this.failure = undefined;
  }

  async confirmCancelling({ StopsAdded, TotalDistance }: MileageTripState): Promise<boolean> {
    mileageAnalytics.cancelTrip(StopsAdded, TotalDistance);
    mileageAnalytics.askToCancel(mileagePromptTexts.cancel);
    const area = 'app.time.employee.mileageCalculator.cancel-trip-warning-prompt';
    const labels = { yes: `${area}-stay` satisfies Key, no: `${area}-leave` satisfies Key };
    const message = new YesNoMessage(
      `${area}-message` satisfies Key,
      `${area}-header` satisfies Key,
      labels,
      { isError: true },
    );
    const answer = await showMessage(message);
    // "Yes" means that the user stays with the trip.
    const isConfirmed = answer === YesNoMessage.NO;
    mileageAnalytics.answerToCancel(mileagePromptTexts.cancel, !isConfirmed);
    return isConfirmed;
  }
  async cancel({ MileageCalculationDataID }: MileageTripState): Promise<void> {
    const isGone = (currentState: MileageTripState) =>
      currentState.MileageCalculationDataID !== MileageCalculationDataID;
    const send = () =>
      this.account.value('EMPLOYEE.MILEAGECALCULATOR.CANCEL_TRIP', { MileageCalculationDataID });
    await this.sendOnce(send, isGone);
    this.setPendingPoint(undefined);
    this.showToast('app.time.employee.mileageCalculator.cancel-trip-toast');
    await this.reload();
  }
  confirmAndCancel(state: MileageTripState): Promise<void> {
    return this.run('cancel', async () => {
      const isConfirmed = await this.confirmCancelling(state);
      if (isConfirmed) await this.cancel(state);
    });
  }

  /** Sends a request once. If the response is lost, checks whether the change was saved. */
  sendOnce(
    send: () => Promise<unknown>,
    isSaved: (currentState: MileageTripState) => boolean,
  ): Promise<void> {
    return this.request.send(send, async () => isSaved(await this.readState()));
  }

  async reload(): Promise<void> {
    if (this.screenCount > 0) await this.trip.keepAndLoad();
  }

  openSummary() {
    const state = this.trip.value;
    if (!state) return;
    if (state.TripState === ENDED) this.shownTrip = state.MileageCalculationDataID;
    openDrawer('vandrel.app.time.employee.drawers.MileageCalculatorTripSummaryDrawer', {
      capture: this,
      state,
    });
  }

  /** The location service or the connection may be back. */
  tryAgain() {
    if (this.isLocationOff) void this.checkLocation();
    void this.sendPendingPoint();
  }

  readonly readState = async (): Promise<MileageTripState> => {
    const { TripState, StopsAdded, ...state } = await this.account.record(
      'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_STATE',
      {},
    );
    // These values show which points were saved. Without them, a point could be recorded and paid
    // twice.
    if (TripState === undefined || StopsAdded === undefined)
      throw new DataError('The service has not said how the trip stands.');
    return { ...state, TripState, StopsAdded };
  };

  async loadTrip(): Promise<MileageTripState | null> {
    try {
      const [state, types] = await Promise.all([
        this.readState().catch(undefinedIfMissing),
        loadTripTypes(this.account),
      ]);
      // A trip that has begun can be finished, even if no new one is possible.
      const hasTrip = state?.TripState === UNDER_WAY || state?.TripState === ENDED;
      return state && (types.length > 0 || hasTrip) ? state : null;
    } catch (error) {
      if (isUnknownUserError(error)) return null;
      throw error;
    }
  }

  /** Reacts to the current state of the trip. */
  private onTripChange(state: MileageTripState | null | undefined) {
    if (!state) return;
    if (this.pendingPoint && !this.runningAction) void this.sendPendingPoint();
    if (state.TripState === UNDER_WAY) {
      this.shownTrip = 0;
      if (state.StopsRemaining === 0)
        mileageAnalytics.errorShown(
          'Max number of stops reached',
          'You are allowed a max number of 23 stops.',
        );
      void this.checkLocation();
    }
    // The summary opens only once, and never over other work. Afterwards, the card leads to it.
    const isNew = state.TripState === ENDED && state.MileageCalculationDataID !== this.shownTrip;
    if (isNew && !inject(DrawerManager).isOpen) this.openSummary();
  }

  /** Reads the current location, to check whether the device provides it. */
  private async checkLocation() {
    try {
      const isOn = await this.maps.isLocationOn();
      if (!isOn) return this.setLocationOff(true);
      const position = await this.maps.currentPosition();
      this.setLocationOff(false);
      const address = await this.maps.addressAt(position);
      this.showLocation(address, { isInaccurate: isLow(position.accuracy) });
    } catch (error) {
      this.showLocation(undefined, { isInaccurate: false });
      if ((error as Error).name === LOCATION_OFF_ERROR) this.setLocationOff(true);
      else Tracker.errors.log(error);
    }
  }

  private async send(point: PendingTripPoint, currentState: MileageTripState) {
    const { kind, position, trip: MileageCalculationDataID } = point;
    const { latitude: Latitude, longitude: Longitude, accuracy: Accuracy } = position;
    if (kind !== 'start' && currentState.MileageCalculationDataID !== MileageCalculationDataID) {
      // The trip was canceled on another device, where a new one may have started.
      this.setPendingPoint(undefined);
      this.showFailure('app.time.employee.mileageCalculator.held.gone');
      return this.reload();
    }
    if (!hasArrived(point, currentState)) {
      const Address = await this.maps.addressAt(position);
      this.showLocation(Address, { isInaccurate: isLow(Accuracy) });
      const isAccepted = !isLow(Accuracy) || (await askToAcceptLocation(Address));
      if (!isAccepted) throw new UserCancellationError('The position is not good enough.');
      const details = {
        MileageCalculationDataID,
        Address,
        Latitude,
        Longitude,
        Accuracy,
        Distance: kind === 'start' ? 0 : await this.milesTo(Address, currentState),
        SourceType: mileageSources.quonMobile,
      };
      await this.sendOnce(
        () => this.call(kind, details),
        (later) => hasArrived(point, later),
      );
    }
    this.setPendingPoint(undefined);
    if (kind === 'stop') mileageAnalytics.addStop({ isSuccess: true, stops: point.stops + 1 });
    if (kind === 'end') mileageAnalytics.endTrip(point.stops + 1);
    this.showToast(toasts[kind]);
    await this.reload();
  }

  /** Returns the distance from the last stop. */
  private async milesTo(address: string, { LastAddress }: MileageTripState): Promise<number> {
    if (!LastAddress) throw new DataError('The service has not said from where to measure.');
    return milesOf(await this.maps.metresBetween(LastAddress, address));
  }

  private async call(
    kind: PointKind,
    point: TimeOperations['EMPLOYEE.MILEAGECALCULATOR.END_TRIP']['params'],
  ) {
    if (kind === 'start') {
      const { MileageCalculationDataID: _former, ...start } = point;
      await this.account.value('EMPLOYEE.MILEAGECALCULATOR.START_TRIP', start);
    } else if (kind === 'stop') {
      await this.account.call('EMPLOYEE.MILEAGECALCULATOR.ADD_STOP', point);
    } else {
      const hasEnded = await this.account.value('EMPLOYEE.MILEAGECALCULATOR.END_TRIP', point);
      if (!hasEnded) throw new Error('Service failed');
    }
  }

  private async run(action: TripAction, work: () => Promise<void>) {
    if (this.runningAction) return;
    this.start(action);
    try {
      await work();
    } catch (error) {
      await this.fail(error, action);
    } finally {
      await afterDoubleTap();
      this.runningAction = undefined;
    }
  }
  private start(action: TripAction) {
    this.runningAction = action;
    this.failure = undefined;
  }

  private async fail(error: unknown, action: TripAction) {
    if (error instanceof UserCancellationError) return this.setPendingPoint(undefined);
    Tracker.errors.log(error);
    if (action === 'stop') {
      const stops = this.trip.value?.StopsAdded ?? 0;
      mileageAnalytics.addStop({ isSuccess: false, stops });
    }
    if ((error as Error).name === LOCATION_OFF_ERROR) return this.setLocationOff(true);
    if (error instanceof TimeRefusal) {
      this.setPendingPoint(undefined);
      this.showFailure(refusalTextOf(error) ?? 'app.time.employee.mileageCalculator.refused');
      return this.reload();
    }
    // Some services can return the state of a trip, but not start or cancel one.
    if (isMissing(error) && (action === 'start' || action === 'cancel')) {
      this.setPendingPoint(undefined);
      return this.showFailure('qel.core.error.notDone');
    }
    // A point that couldn't be sent has its own message.
    if (action === 'cancel') this.showFailure('app.time.employee.mileageCalculator.notSaved');
    else if (!this.pendingPoint) this.showFailure('app.time.employee.mileageCalculator.notLocated');
  }

  private showFailure(failure: Key | (string & {})) {
    this.failure = failure;
  }
  private setPendingPoint(point: PendingTripPoint | undefined) {
    this.pendingPoint = point;
    this.storage.set(this.pendingPointKey, point);
  }
  private showLocation(address: string | undefined, { isInaccurate }: { isInaccurate: boolean }) {
    this.currentAddress = address;
    this.isInaccurate = isInaccurate;
    if (isInaccurate)
      mileageAnalytics.errorShown(
        'Location accuracy low',
        'The accuracy of this location is outside 100m.',
      );
  }
  private setLocationOff(isOff: boolean) {
    this.isLocationOff = isOff;
  }
  private showToast(text: Key | undefined) {
    if (text) void toast(text, 3000);
  }
}

const captures = new WeakMap<TimeAccount, TripCapture>();

/** Returns the one `TripCapture` of an employee in a company. */
export function tripCaptureOf(account: TimeAccount): TripCapture {
  const capture = captures.get(account) ?? new TripCapture(account);
  captures.set(account, capture);
  return capture;
}
