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
import { isLow, type MileageTripState, milesOf, tripTypes } from '@vandrel/time/mileage';
import type { TimeOperations } from '@vandrel/time/operations';
import { reaction } from 'mobx';
import { askToAcceptLocation } from './accuracy-prompt';
import { mileageAnalytics, mileagePromptTexts } from './mileage-analytics';
import { hasArrived, type PendingTripPoint, type PointKind } from './pending-trip-point';
import type { Key } from './texts/en';

const { UNDER_WAY, ENDED } = tripStates;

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
  readonly trip = new Load(() => this.look());
  /** The action that is running. Other actions have to wait for it. */
  runningAction: PointKind | 'cancel' | undefined = undefined;
  pendingPoint: PendingTripPoint | undefined = undefined;
  isLocationOff = false;
  /** The address of the current location, if the map service knows it. */
  currentAddress: string | undefined = undefined;
  isInaccurate = false;
  /** A text key, or the service's own text. */
  failure: string | undefined = undefined;
  private screens = 0;
  private readonly entry = new IdempotentRequest();
  /** The id of the finished trip whose summary has already been opened. */
  private shownTrip = 0;
  private readonly heldKey: string;

  constructor(readonly account: TimeAccount) {
    this.heldKey = `heldTripPoint ${account.caid}`;
    this.pendingPoint = this.storage.get<PendingTripPoint>(this.heldKey);
    observed(this);
  }

  connect() {
    this.screens += 1;
    void this.trip.run();
    // Each screen needs its own function, because the next screen can open before the last one
    // closes.
    const sendPendingPoint = () => void this.sendHeld();
    window.addEventListener('online', sendPendingPoint);
    return [
      reaction(() => this.trip.value, this.follow),
      this.maps.onLocationSettingChange(this.tryAgain),
      () => {
        window.removeEventListener('online', sendPendingPoint);
        this.screens -= 1;
        if (this.screens === 0) this.trip.end();
      },
    ];
  }

  /** Records the current location as the start, a stop or the end of the trip. */
  async addPoint(kind: PointKind): Promise<void> {
    const state = this.trip.value;
    if (!state || this.pendingPoint || (kind === 'stop' && state.StopsRemaining === 0)) return;
    await this.run(kind, async () => {
      if (kind === 'start') mileageAnalytics.startTrip();
      const position = await this.maps.currentPosition();
      const point = {
        kind,
        position,
        trip: state.MileageCalculationDataID,
        stops: state.StopsAdded,
      };
      this.hold(point);
      // The trip may have continued on another phone. The new point comes after those.
      const now = await this.readState();
      this.hold({ ...point, stops: now.StopsAdded });
      await this.send(this.pendingPoint!, now);
    });
  }

  /** Sends the point that couldn't be sent before, with its original location. */
  async sendHeld(): Promise<void> {
    const point = this.pendingPoint;
    if (point) await this.run(point.kind, async () => this.send(point, await this.readState()));
  }
  dropPendingPoint() {
    this.hold(undefined);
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
      true,
    );
    const answer = await showMessage(message);
    const isMeant = answer === YesNoMessage.NO;
    mileageAnalytics.answerToCancel(mileagePromptTexts.cancel, !isMeant);
    return isMeant;
  }
  async cancel({ MileageCalculationDataID }: MileageTripState): Promise<void> {
    const isGone = (now: MileageTripState) =>
      now.MileageCalculationDataID !== MileageCalculationDataID;
    await this.sendOnce(
      () =>
        this.account.value('EMPLOYEE.MILEAGECALCULATOR.CANCEL_TRIP', { MileageCalculationDataID }),
      isGone,
    );
    this.hold(undefined);
    this.say('app.time.employee.mileageCalculator.cancel-trip-toast');
    await this.reload();
  }
  confirmAndCancel(state: MileageTripState): Promise<void> {
    return this.run('cancel', async () => {
      if (await this.confirmCancelling(state)) await this.cancel(state);
    });
  }

  /** Sends a request once. If the response is lost, checks whether the change was saved. */
  sendOnce(
    send: () => Promise<unknown>,
    hasWorked: (now: MileageTripState) => boolean,
  ): Promise<void> {
    return this.entry.send(send, async () => hasWorked(await this.readState()));
  }

  async reload(): Promise<void> {
    if (this.screens > 0) await this.trip.replace();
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
    if (this.isLocationOff) void this.lookAround();
    void this.sendHeld();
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

  async look(): Promise<MileageTripState | null> {
    try {
      const [state, types] = await Promise.all([
        this.readState().catch(undefinedIfMissing),
        tripTypes(this.account),
      ]);
      return state &&
        (types.length > 0 || state.TripState === UNDER_WAY || state.TripState === ENDED)
        ? state
        : null;
    } catch (error) {
      if (isUnknownUserError(error)) return null;
      throw error;
    }
  }

  /** Reacts to the current state of the trip. */
  private follow(state: MileageTripState | null | undefined) {
    if (!state) return;
    if (this.pendingPoint && !this.runningAction) void this.sendHeld();
    if (state.TripState === UNDER_WAY) {
      this.shownTrip = 0;
      if (state.StopsRemaining === 0)
        mileageAnalytics.showError(
          'Max number of stops reached',
          'You are allowed a max number of 23 stops.',
        );
      void this.lookAround();
    }
    // The summary opens only once, and never over other work. Afterwards, the card leads to it.
    const isNew = state.TripState === ENDED && state.MileageCalculationDataID !== this.shownTrip;
    if (isNew && !inject(DrawerManager).isOpen) this.openSummary();
  }

  /** Reads the current location, to check whether the device provides it. */
  private async lookAround() {
    try {
      if (!(await this.maps.isLocationOn())) return this.setLocationOff(true);
      const position = await this.maps.currentPosition();
      this.setLocationOff(false);
      this.showPlace(await this.maps.addressAt(position), isLow(position.accuracy));
    } catch (error) {
      this.showPlace(undefined, false);
      if ((error as Error).name === LOCATION_OFF_ERROR) this.setLocationOff(true);
      else Tracker.errors.log(error);
    }
  }

  private async send(point: PendingTripPoint, now: MileageTripState) {
    const { kind, position, trip: MileageCalculationDataID } = point;
    const { latitude: Latitude, longitude: Longitude, accuracy: Accuracy } = position;
    if (kind !== 'start' && now.MileageCalculationDataID !== MileageCalculationDataID) {
      // The trip was canceled on another device, where a new one may have started.
      this.hold(undefined);
      this.complain('app.time.employee.mileageCalculator.held.gone');
      return this.reload();
    }
    if (!hasArrived(point, now)) {
      const Address = await this.maps.addressAt(position);
      this.showPlace(Address, isLow(Accuracy));
      if (isLow(Accuracy) && !(await askToAcceptLocation(Address)))
        throw new UserCancellationError('The position is not good enough.');
      if (kind !== 'start' && !now.LastAddress)
        throw new DataError('The service has not said from where to measure.');
      const Distance =
        kind === 'start' ? 0 : milesOf(await this.maps.metresBetween(now.LastAddress!, Address));
      const measured = {
        Address,
        Latitude,
        Longitude,
        Accuracy,
        Distance,
        SourceType: mileageSources.quonMobile,
      };
      await this.sendOnce(
        () => this.call(kind, { MileageCalculationDataID, ...measured }),
        (then) => hasArrived(point, then),
      );
    }
    this.hold(undefined);
    if (kind === 'stop') mileageAnalytics.addStop(true, point.stops + 1);
    if (kind === 'end') mileageAnalytics.endTrip(point.stops + 1);
    this.say(toasts[kind]);
    await this.reload();
  }

  private async call(
    kind: PointKind,
    point: TimeOperations['EMPLOYEE.MILEAGECALCULATOR.END_TRIP']['params'],
  ) {
    const { MileageCalculationDataID: _former, ...first } = point;
    if (kind === 'start') await this.account.value('EMPLOYEE.MILEAGECALCULATOR.START_TRIP', first);
    else if (kind === 'stop') await this.account.call('EMPLOYEE.MILEAGECALCULATOR.ADD_STOP', point);
    else if (!(await this.account.value('EMPLOYEE.MILEAGECALCULATOR.END_TRIP', point)))
      throw new Error('Service failed');
  }

  private async run(what: PointKind | 'cancel', work: () => Promise<void>) {
    if (this.runningAction) return;
    this.start(what);
    try {
      await work();
    } catch (error) {
      await this.fail(error, what);
    } finally {
      await afterDoubleTap();
      this.runningAction = undefined;
    }
  }
  private start(what: PointKind | 'cancel') {
    this.runningAction = what;
    this.failure = undefined;
  }

  private async fail(error: unknown, what: PointKind | 'cancel') {
    if (error instanceof UserCancellationError) return this.hold(undefined);
    Tracker.errors.log(error);
    if (what === 'stop') mileageAnalytics.addStop(false, this.trip.value?.StopsAdded ?? 0);
    if ((error as Error).name === LOCATION_OFF_ERROR) return this.setLocationOff(true);
    if (error instanceof TimeRefusal) {
      this.hold(undefined);
      this.complain(refusalTextOf(error) ?? 'app.time.employee.mileageCalculator.refused');
      return this.reload();
    }
    // Some services can return the state of a trip, but not start or cancel one.
    if (isMissing(error) && (what === 'start' || what === 'cancel')) {
      this.hold(undefined);
      return this.complain('qel.core.error.notDone');
    }
    // A point that couldn't be sent has its own message.
    if (what === 'cancel' || !this.pendingPoint)
      this.complain(
        `app.time.employee.mileageCalculator.${what === 'cancel' ? 'notSaved' : 'notLocated'}`,
      );
  }

  private complain(failure: Key | (string & {})) {
    this.failure = failure;
  }
  private hold(point: PendingTripPoint | undefined) {
    this.pendingPoint = point;
    this.storage.set(this.heldKey, point);
  }
  private showPlace(here: string | undefined, isInaccurate: boolean) {
    this.currentAddress = here;
    this.isInaccurate = isInaccurate;
    if (isInaccurate)
      mileageAnalytics.showError(
        'Location accuracy low',
        'The accuracy of this location is outside 100m.',
      );
  }
  private setLocationOff(isOff: boolean) {
    this.isLocationOff = isOff;
  }
  private say(text: Key | undefined) {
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
