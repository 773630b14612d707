import { type Day, parseServiceTime } from '@vandrel/core/day';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { standardFormatName } from '@vandrel/core/person-name';
import { DeviceProfile } from '@vandrel/framework/device';
import { afterDoubleTap } from '@vandrel/framework/double-click-guard';
import { isRefusal, logAndSwallow, TimeoutError, withTimeout } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { startMeasure } from '@vandrel/framework/measured';
import type { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { poll } from '@vandrel/framework/poll';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import {
  isUnknownUserError,
  refusalTextOf,
  ServiceClock,
  type TimeAccount,
  TimeRefusal,
  TooLate,
} from '@vandrel/time/account';
import { dayIn, dayInUtc } from '@vandrel/time/clock';
import { isAway, type PunchType } from '@vandrel/time/codes';
import { loadLaborLevels, nothingChosen } from '@vandrel/time/labor-levels';
import { AddPunchErrorMessage, AddPunchWarningMessage } from '@vandrel/time/messages';
import { onNotice, sendNotice } from '@vandrel/time/notices';
import { companyTime } from '@vandrel/time/periods';
import type {
  EmployeeStatus,
  PromptAnswer,
  PunchPrompt,
  Seconds,
  WorkDetails,
} from '@vandrel/time/records';
import { sum } from 'es-toolkit';
import { askInDrawer } from './ask-in-drawer';
import { readCoordinates, unknownCoordinates } from './location';
import { type LostPunch, latestArrival, lostPunchResult } from './lost-punch';
import { areWorkDetailsKnown, proposedWorkDetails } from './proposed-work-details';
import { type PunchClockSettings, punchClockSettingsFor } from './punch-clock-settings';
import { asksWorkDetails, isOfferedAt, kindOf, latestOf, type OwnPunch } from './punches';
import { loadQuestions } from './questions';
import { ShiftTotals } from './shift-totals';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** How often the clock is updated, in milliseconds. */
const tickInterval = 15_000;
/**
 * In milliseconds. The clock is drawn first, so that it can be used immediately. The other data is
 * loaded after this delay.
 */
const detailsDelay = 50;
/**
 * In milliseconds. If the user returns to the page later than this, they may have punched
 * elsewhere.
 */
const staleAfter = 60_000;
/**
 * In milliseconds. The service uses the time of arrival. A punch that was delayed for longer, for
 * example by a sign-in, would have the wrong time.
 */
const longestSending = 60_000;
/**
 * How long a punch waits for the employee's current status, in milliseconds. The service uses the
 * time of arrival, so this has to be short.
 */
const longestStatusWait = 2000;
/** In milliseconds. A punch without a response can still arrive on a slow connection. */
const retryDelay = 20_000;

export const longestNote = 100;

/**
 * Punches that are being sent, by employee. A clock on another screen waits for them. The key is
 * text, because support staff get a new account object each time they return to an employee.
 */
const punchesBeingSent = new Map<string, Promise<unknown>>();
const employeeKeyOf = ({ caid, userGuid }: TimeAccount) => `${caid} ${userGuid}`;

/** The data of a punch, after the employee has answered all questions. */
interface PreparedPunch {
  type: OwnPunch;
  status: EmployeeStatus;
  coordinates: string;
  workDetails: WorkDetails;
  answers: PromptAnswer[];
}

/** Controls the time clock of one employee in one company. */
export class PunchClockController {
  private readonly serviceClock = inject(ServiceClock);
  /** The last status stays visible if loading it again fails. */
  readonly employee = new Load((account: TimeAccount) => this.readEmployee(account));
  readonly levels = new Load((day: Day) => loadLaborLevels(this.account, day));
  readonly totals = new ShiftTotals(() => this.readTodaysTotal());
  /** The punch that the service expects next. 0 if it expects none in particular. */
  expectedPunch: PunchType = 0;
  /** The punch that is being sent. Other punches have to wait for it. */
  punching: OwnPunch | undefined = undefined;
  note = '';
  chosenWorkDetails: WorkDetails | undefined = undefined;
  failure: Key | undefined = undefined;
  private lostPunch: LostPunch | undefined = undefined;
  settings: PunchClockSettings = punchClockSettingsFor('');
  /** False after the user has left the screen. Punches are still sent to the end. */
  private isOnPage = false;
  private seenAt = 0;
  /** The day of the loaded labor levels. */
  private levelsDay: Day | undefined;
  /**
   * The time when the user last confirmed the punch, by its own button or by the last question
   * before it.
   */
  private pressedAt = 0;
  private hasPunched = false;
  private totalsTimer: ReturnType<typeof setTimeout> | undefined;
  private detailsTimer: ReturnType<typeof setTimeout> | undefined;
  private readonly expectations = latestCallGuard();

  constructor(private readonly account: TimeAccount) {
    observed(this);
  }

  connect({ id }: Place) {
    this.isOnPage = true;
    this.settings = punchClockSettingsFor(id);
    startMeasure(this.settings.load, this.loadRecord);
    const ticking = setInterval(this.totals.tick, tickInterval);
    document.addEventListener('visibilitychange', this.reloadIfOutdated);
    // When a phone wakes up, it has no connection at first.
    window.addEventListener('online', this.reloadIfOutdated);
    return [
      this.employee.start(this.account),
      onNotice('EMPLOYEE_HAS_PUNCHED', this.reload),
      this.levels.end,
      this.totals.end,
      this.expectations.end,
      () => {
        this.isOnPage = false;
        clearInterval(ticking);
        this.endTimers();
        document.removeEventListener('visibilitychange', this.reloadIfOutdated);
        window.removeEventListener('online', this.reloadIfOutdated);
      },
    ];
  }

  get loadRecord() {
    return {
      category: 'TimeApp',
      variable: 'Performance',
      tags: ['employee', 'punchwidget', this.settings.tag],
    };
  }

  /**
   * True if the employee's current status is known. Until then they can't punch, because the punch
   * could be saved twice.
   */
  get isStatusKnown(): boolean {
    return !this.lostPunch && this.employee.state !== 'failed';
  }

  get isNoteTooLong(): boolean {
    return this.note.length > longestNote;
  }
  writeNote(note: string) {
    this.note = note;
  }

  /** The work details of the next punch. Undefined while they are loading. */
  get workDetails(): WorkDetails | undefined {
    if (this.chosenWorkDetails) return this.chosenWorkDetails;
    const status = this.employee.value?.status;
    const levels = this.levels.value;
    return status && levels ? proposedWorkDetails(status, levels) : undefined;
  }
  /**
   * The work details that are shown. Undefined if the employee is at work and the service doesn't
   * send them.
   */
  get namedWorkDetails(): WorkDetails | undefined {
    const status = this.employee.value?.status;
    const areKnown = this.chosenWorkDetails || (status && areWorkDetailsKnown(status));
    return areKnown ? this.workDetails : undefined;
  }

  async punch(type: OwnPunch): Promise<void> {
    const employee = this.employee.value;
    if (!employee || this.punching || !this.isStatusKnown || this.isNoteTooLong) return;
    const stop = startMeasure('Punch Click --> Punch Response Displayed', {
      category: 'Time & Attendance',
    });
    this.punching = type;
    const tappedAt = Date.now();
    this.pressedAt = tappedAt;
    this.failure = undefined;
    try {
      // If the page stays open overnight, the employee's work details and shifts can be different
      // on the new day.
      if (this.levelsDay && this.levelsDay !== this.today)
        await Promise.all([this.employee.reload(), this.loadLevels()]);
      const { preference, user, status: seenStatus } = this.employee.value ?? employee;
      // The questions are requested together with the other data, so that the employee doesn't wait
      // longer.
      const prompts = loadQuestions(type, this.account);
      prompts.catch(() => undefined);
      const [status, coordinates] = await Promise.all([
        this.confirmStatus(seenStatus, type),
        user.TrackGeolocation && DeviceProfile.isMobile ? readCoordinates() : unknownCoordinates,
      ]);
      if (!status) return;
      const mustAsk =
        !this.chosenWorkDetails &&
        asksWorkDetails(type, preference) &&
        (await this.hasWorkDetailsChoice());
      const workDetails = mustAsk
        ? await this.askWorkDetails(status, type)
        : this.workDetailsToSend(status);
      const answers = workDetails && (await this.askQuestions(type, await prompts));
      if (!workDetails || !answers) return;
      // The question may have been open for hours, so the status is checked again.
      const hasWaited = this.pressedAt > tappedAt;
      const latestStatus = hasWaited ? await this.confirmStatus(status, type) : status;
      if (latestStatus)
        await this.send({ type, status: latestStatus, coordinates, workDetails, answers });
    } catch (error) {
      Tracker.errors.log(error);
      this.showFailure('app.time.punch.notSaved');
    } finally {
      stop();
      await afterDoubleTap();
      this.punching = undefined;
    }
  }

  /**
   * Returns the employee's current status. Undefined if they have punched elsewhere meanwhile,
   * because this punch would then be a second one. Rejects if the status can't be loaded. If it is
   * only slow, the last one counts, because the punch would otherwise get a later time.
   */
  private async confirmStatus(
    seenStatus: EmployeeStatus,
    type: OwnPunch,
  ): Promise<EmployeeStatus | undefined> {
    const slow = new TimeoutError('The employee’s status is not loaded yet.');
    const currentStatus = await withTimeout(this.account.status(), longestStatusWait, slow).catch(
      (error) => {
        if (error !== slow) throw error;
        return undefined;
      },
    );
    const status = latestOf(seenStatus, currentStatus);
    if (status.StatusType === seenStatus.StatusType || isOfferedAt(status.StatusType, type))
      return status;
    sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
    await this.employee.reload();
    return undefined;
  }

  /** Chooses the work details of the next punch, which then doesn't ask for them. */
  async changeWorkDetails(): Promise<void> {
    const employee = this.employee.value;
    if (!employee || this.punching) return;
    startMeasure('Edit Work Details Click --> Save Edits Click', {
      category: 'Time & Attendance',
      variable: 'User Workflow',
    });
    const chosen = await this.askWorkDetails(employee.status);
    if (chosen) this.chosenWorkDetails = chosen;
  }

  private async send({ type, status, coordinates, workDetails, answers }: PreparedPunch) {
    const { source: PunchSource, transaction } = this.settings;
    const { note } = this;
    const previousPunchTime = status.TransactionUTCDateTime;
    const sentAt = this.serviceClock.now();
    const punch = {
      TransactionType: type,
      ...(note.trim() && { EmployeeNote: note.trim() }),
      ...workDetails,
      IsMobileDevice: DeviceProfile.isMobile,
      LocationCoordinates: coordinates,
      PunchPromptAnswers: answers.length > 0 ? answers : null,
    };
    const sending = this.account.call('EMPLOYEE.PUNCH.ADD_PUNCH', punch, {
      transaction,
      headers: { PunchSource },
      deadline: this.pressedAt + longestSending,
    });
    punchesBeingSent.set(
      employeeKeyOf(this.account),
      sending.catch(() => undefined),
    );
    let isSaved = false;
    try {
      const answer = await sending;
      isSaved = true;
      this.finishPunch(note);
      if (answer?.Value) void this.showWithName(new AddPunchWarningMessage(answer.Value));
    } catch (error) {
      Tracker.errors.log(error);
      this.reportFailure(error, { type, workDetails, note, sentAt, previousPunchTime });
    }
    if (this.isOnPage)
      await (isSaved ? this.waitForNewStatus(previousPunchTime) : this.findLostPunch());
  }

  private reportFailure(error: unknown, punch: Omit<LostPunch, 'arrivesUntil'>) {
    const refusalText = refusalTextOf(error);
    if (refusalText || error instanceof TimeRefusal) {
      const code = `${(error as TimeRefusal).statusCode ?? ''}`;
      const text = refusalText ?? ('app.time.punch.refused' satisfies Key);
      void this.showWithName(new AddPunchErrorMessage(code, text));
    } else if (isRefusal(error)) {
      this.showFailure(
        error instanceof TooLate ? 'app.time.punch.tooLate' : 'app.time.punch.notSaved',
      );
    } else if (this.isOnPage) {
      this.lostPunch = { ...punch, arrivesUntil: latestArrival(error) };
    } else {
      this.showFailure('app.time.punch.uncertain');
    }
  }

  /**
   * Waits until the service returns the new punch. While it still returns the previous one, the
   * clock would offer the same punch again.
   */
  private async waitForNewStatus(previousTime: LostPunch['previousPunchTime']): Promise<void> {
    const readLastTime = async () => {
      await this.employee.reload();
      return this.employee.value?.status.TransactionUTCDateTime;
    };
    const isNew = (lastTime: typeof previousTime) =>
      !lastTime || !previousTime || parseServiceTime(lastTime) > parseServiceTime(previousTime);
    const until = (lastTime: typeof previousTime) => !this.isOnPage || isNew(lastTime);
    await poll(readLastTime, { until, maxDuration: 5000 }).catch(
      logAndSwallow('The service does not return the new punch yet.'),
    );
  }

  /**
   * Loads the current status. While it doesn't show whether the lost punch was saved, this is
   * repeated.
   */
  private async findLostPunch(): Promise<void> {
    await this.employee.reload();
    if (!this.lostPunch || !this.isOnPage) return;
    this.showFailure('app.time.punch.unknownYet');
    // Without a status, the service has refused access. Trying again would show the sign-in again
    // and again.
    if (!this.employee.value) return;
    setTimeout(() => {
      if (this.lostPunch && this.isOnPage) void this.findLostPunch();
    }, retryDelay);
  }

  /**
   * The punch and its note are saved. A note that was written meanwhile belongs to the next punch.
   */
  private finishPunch(note: string) {
    if (this.note === note) this.note = '';
    this.chosenWorkDetails = undefined;
    const toastText = textOf(this.settings.toast);
    const formerEmployee = this.formerPerson();
    void toast(formerEmployee ? `${formerEmployee}: ${toastText}` : toastText, 3000);
    this.totals.freeze();
    this.hasPunched = true;
    sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
  }

  /** Loads the employee's current status. */
  private async readEmployee(account: TimeAccount) {
    // Waits only if a punch is being sent. Otherwise the request would be sent later than
    // necessary.
    const punch = punchesBeingSent.get(employeeKeyOf(account));
    if (punch) await punch;
    const employee = await Promise.all([
      account.status(),
      account.preference(),
      account.user(),
    ]).catch((error) => {
      if (isUnknownUserError(error)) return null;
      throw error;
    });
    if (!employee) return null;
    const [status, preference, user] = employee;
    const now = await account.clock();
    if (this.isOnPage) this.receive(status);
    return { status, preference, user, now };
  }

  private receive(status: EmployeeStatus) {
    this.seenAt = Date.now();
    if (this.lostPunch) this.checkLostPunch(this.lostPunch, status);
    this.totals.receive(status);
    this.endTimers();
    this.totalsTimer = setTimeout(
      this.totals.refresh,
      this.hasPunched ? this.settings.countsAfter : detailsDelay,
    );
    this.hasPunched = false;
    this.detailsTimer = setTimeout(() => {
      void this.readExpectedPunch(status);
      if (this.levelsDay !== this.today || this.levels.state === 'failed') void this.loadLevels();
    }, detailsDelay);
  }

  private checkLostPunch(lostPunch: LostPunch, status: EmployeeStatus) {
    const result = lostPunchResult(lostPunch, status);
    if (!result) return;
    this.lostPunch = undefined;
    this.failure = undefined;
    if (result === 'saved') this.finishPunch(lostPunch.note);
    else this.showFailure(`app.time.punch.${result}`);
  }

  private loadLevels(): Promise<void> {
    this.levelsDay = this.today;
    return this.levels.clearAndLoad(this.today);
  }

  private endTimers() {
    clearTimeout(this.totalsTimer);
    clearTimeout(this.detailsTimer);
  }

  private async readExpectedPunch({ StatusType }: EmployeeStatus) {
    if (StatusType === undefined) return;
    const nextPunch = this.account
      .value('EMPLOYEE.PUNCH.GET_NEXT_LOGICAL_TRANSACTION_TYPE', { StatusType })
      .catch(logAndSwallow('The next punch is not known.'));
    const answer = await this.expectations.take(nextPunch);
    if (answer === OVERTAKEN) return;
    this.expectedPunch = answer ?? 0;
  }

  /** Today's date in the company's time zone. */
  private get today(): Day {
    return dayIn(this.employee.value?.now() ?? companyTime());
  }

  /** The service sends one total, or one for each shift. */
  private async readTodaysTotal(): Promise<Seconds | undefined> {
    const day = dayInUtc(this.today);
    const totals = await this.account.rows('EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS', {
      StartDateTime: day,
      EndDateTime: day,
    });
    return totals.length > 0 ? sum(totals) : undefined;
  }

  /**
   * Returns the work details that are sent with a punch. At work, they stay the same. Before work,
   * the service sets the unit, and the page sends the other levels.
   */
  private workDetailsToSend(status: EmployeeStatus): WorkDetails {
    if (this.chosenWorkDetails) return this.chosenWorkDetails;
    const proposed = isAway(status.StatusType) ? this.workDetails : undefined;
    return { ...nothingChosen, ...proposed, LaborLevelDetailID: 0 };
  }

  /**
   * Returns false for companies without departments. If the levels can't be loaded, returns true,
   * and the drawer shows the error.
   */
  private async hasWorkDetailsChoice(): Promise<boolean> {
    const levels = await loadLaborLevels(this.account, this.today).catch(() => undefined);
    return levels?.assignments.length !== 0;
  }

  private askWorkDetails(
    status: EmployeeStatus,
    type?: OwnPunch,
  ): Promise<WorkDetails | undefined> {
    return this.ask(() =>
      askInDrawer('vandrel.app.time.employee.drawers.LaborLevelPickerDrawer', {
        details: this.workDetails ?? nothingChosen,
        day: this.today,
        action: type && kindOf(type).text,
        location: this.settings.name,
        status: status.StatusType,
      }),
    );
  }

  /** Returns an empty list if the company has no questions. Undefined if the user closes them. */
  private async askQuestions(
    type: OwnPunch,
    prompts: PunchPrompt[],
  ): Promise<PromptAnswer[] | undefined> {
    if (prompts.length === 0) return [];
    const context = { prompts, action: kindOf(type).text };
    return this.ask(() =>
      askInDrawer('vandrel.app.time.employee.drawers.PunchPromptDrawer', context),
    );
  }

  /** If the user has moved to another screen, no question is shown there. */
  private async ask<T>(open: () => Promise<T>): Promise<T | undefined> {
    if (!this.isOnPage) {
      this.showFailure('app.time.punch.notAsked');
      return undefined;
    }
    const answer = await open();
    this.pressedAt = Date.now();
    return answer;
  }

  private showFailure(text: Key) {
    if (this.isOnPage) this.failure = text;
    else void this.showWithName(new AddPunchErrorMessage('', text));
  }
  private showWithName(message: VandrelMessage) {
    message.header = this.formerPerson();
    return showMessage(message);
  }

  /**
   * Returns the employee's name if support staff have moved on to another employee. The message
   * then has to name them.
   */
  private formerPerson(): string | undefined {
    const status = this.employee.value?.status;
    if (this.isOnPage || !this.account.isSupport || !status) return undefined;
    return standardFormatName(status.FirstName, status.LastName);
  }

  private reload() {
    if (!this.punching) void this.employee.reload();
  }
  private reloadIfOutdated() {
    if (document.hidden || this.punching) return;
    this.totals.tick();
    const isFresh = this.isStatusKnown && Date.now() - this.seenAt < staleAfter;
    if (!isFresh && navigator.onLine) this.reload();
  }
}
