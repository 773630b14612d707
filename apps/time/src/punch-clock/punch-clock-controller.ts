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
import { laborLevels, nothingChosen } from '@vandrel/time/labor-levels';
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
import { fateOf, type LostPunch, latestArrival } from './lost-punch';
import { isPlaceKnown, proposedWorkDetails } from './proposed-work-details';
import { type PunchClockSettings, punchClockSettingsFor } from './punch-clock-settings';
import { asksWorkDetails, isOfferedAt, kindOf, latestOf, type OwnPunch } from './punches';
import { questionsAt } from './questions';
import { ShiftTotals } from './shift-totals';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** How often the clock is updated, in milliseconds. */
const tick = 15_000;
/**
 * In milliseconds. The clock is drawn first, so that it can be used immediately. The other data is
 * loaded after this delay.
 */
const afterwards = 50;
/**
 * In milliseconds. If the user returns to the page later than this, they may have punched
 * elsewhere.
 */
const staleAfter = 60_000;
/**
 * In milliseconds. The service uses the time of arrival. A punch that was delayed for longer, for
 * example by a sign-in, would have the wrong time.
 */
const trueFor = 60_000;
/**
 * How long a punch waits for the employee's current status, in milliseconds. The service uses the
 * time of arrival, so this has to be short.
 */
const patience = 2000;
/** In milliseconds. A punch without a response can still arrive on a slow connection. */
const lookAgainAfter = 20_000;

export const longestNote = 100;

/**
 * Punches that are being sent, by employee. A clock on another screen waits for them. The key is
 * text, because support staff get a new account object each time they return to an employee.
 */
const onTheirWay = new Map<string, Promise<unknown>>();
const personOf = ({ caid, userGuid }: TimeAccount) => `${caid} ${userGuid}`;

/** Controls the time clock of one employee in one company. */
export class PunchClockController {
  private readonly serviceClock = inject(ServiceClock);
  /** The last status stays visible if loading it again fails. */
  readonly clock = new Load((account: TimeAccount) => this.look(account));
  readonly levels = new Load((day: Day) => laborLevels(this.account, day));
  readonly totals = new ShiftTotals(() => this.countToday());
  /** The punch that the service expects next. 0 if it expects none in particular. */
  next: PunchType = 0;
  /** The punch that is being sent. Other punches have to wait for it. */
  punching: OwnPunch | undefined = undefined;
  note = '';
  chosenWorkDetails: WorkDetails | undefined = undefined;
  failure: Key | undefined = undefined;
  private doubt: LostPunch | undefined = undefined;
  settings: PunchClockSettings = punchClockSettingsFor('');
  private isThere = false;
  private seenAt = 0;
  /** The day of the loaded labor levels. */
  private levelsDay: Day | undefined;
  /**
   * The time when the user last confirmed the punch, by its own button or by the last question
   * before it.
   */
  private pressedAt = 0;
  private hasPunched = false;
  private countLater: ReturnType<typeof setTimeout> | undefined;
  private completeLater: ReturnType<typeof setTimeout> | undefined;
  private readonly expectations = latestCallGuard();

  constructor(private readonly account: TimeAccount) {
    observed(this);
  }

  connect({ id }: Place) {
    this.isThere = true;
    this.settings = punchClockSettingsFor(id);
    startMeasure(this.settings.load, this.loadRecord);
    const ticking = setInterval(this.totals.tick, tick);
    document.addEventListener('visibilitychange', this.comeBack);
    // When a phone wakes up, it has no connection at first.
    window.addEventListener('online', this.comeBack);
    return [
      this.clock.start(this.account),
      onNotice('EMPLOYEE_HAS_PUNCHED', this.lookAgain),
      this.levels.end,
      this.totals.end,
      this.expectations.end,
      () => {
        this.isThere = false;
        clearInterval(ticking);
        this.endTimers();
        document.removeEventListener('visibilitychange', this.comeBack);
        window.removeEventListener('online', this.comeBack);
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
  get isKnown(): boolean {
    return !this.doubt && this.clock.state !== 'failed';
  }

  get isNoteTooLong(): boolean {
    return this.note.length > longestNote;
  }
  writeNote(note: string) {
    this.note = note;
  }

  /** The work details of the next punch. Undefined while they are loading. */
  get workDetails(): WorkDetails | undefined {
    const clock = this.clock.value;
    const levels = this.levels.value;
    return (
      this.chosenWorkDetails ??
      (clock && levels ? proposedWorkDetails(clock.status, levels) : undefined)
    );
  }
  /**
   * The work details that are shown. Undefined if the employee is at work and the service doesn't
   * send them.
   */
  get namedWorkDetails(): WorkDetails | undefined {
    const status = this.clock.value?.status;
    return this.chosenWorkDetails || (status && isPlaceKnown(status))
      ? this.workDetails
      : undefined;
  }

  async punch(type: OwnPunch): Promise<void> {
    const clock = this.clock.value;
    if (!clock || this.punching || !this.isKnown || this.isNoteTooLong) return;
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
        await Promise.all([this.clock.again(), this.learnLevels()]);
      const { preference, user, status: seen } = this.clock.value ?? clock;
      // The questions are requested together with the other data, so that the employee doesn't wait
      // longer.
      const prompts = questionsAt(type, this.account);
      prompts.catch(() => undefined);
      const [status, where] = await Promise.all([
        this.standing(seen, type),
        user.TrackGeolocation && DeviceProfile.isMobile ? readCoordinates() : unknownCoordinates,
      ]);
      if (!status) return;
      const isAsked =
        !this.chosenWorkDetails && asksWorkDetails(type, preference) && (await this.hasChoice());
      const workDetails = isAsked ? await this.askWorkDetails(status, type) : this.bookedOn(status);
      const answers = workDetails && (await this.askQuestions(type, await prompts));
      if (!workDetails || !answers) return;
      // The question may have been open for hours, so the status is checked again.
      const last = this.pressedAt > tappedAt ? await this.standing(status, type) : status;
      if (last) await this.send(type, last, where, workDetails, answers);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail('app.time.punch.notSaved');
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
  private async standing(
    seen: EmployeeStatus,
    type: OwnPunch,
  ): Promise<EmployeeStatus | undefined> {
    const slow = new TimeoutError('The employee’s status is not loaded yet.');
    const now = await withTimeout(this.account.status(), patience, slow).catch((error) => {
      if (error !== slow) throw error;
      return undefined;
    });
    const status = latestOf(seen, now);
    if (status.StatusType === seen.StatusType || isOfferedAt(status.StatusType, type))
      return status;
    sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
    await this.clock.again();
    return undefined;
  }

  /** Chooses the work details of the next punch, which then doesn't ask for them. */
  async changeWorkDetails(): Promise<void> {
    const clock = this.clock.value;
    if (!clock || this.punching) return;
    startMeasure('Edit Work Details Click --> Save Edits Click', {
      category: 'Time & Attendance',
      variable: 'User Workflow',
    });
    const chosen = await this.askWorkDetails(clock.status);
    if (chosen) this.chosenWorkDetails = chosen;
  }

  private async send(
    type: OwnPunch,
    { TransactionUTCDateTime: last }: EmployeeStatus,
    LocationCoordinates: string,
    workDetails: WorkDetails,
    answers: PromptAnswer[],
  ) {
    const { source: PunchSource, transaction } = this.settings;
    const { note } = this;
    const sentAt = this.serviceClock.now();
    const punch = {
      TransactionType: type,
      ...(note.trim() && { EmployeeNote: note.trim() }),
      ...workDetails,
      IsMobileDevice: DeviceProfile.isMobile,
      LocationCoordinates,
      PunchPromptAnswers: answers.length > 0 ? answers : null,
    };
    const until = this.pressedAt + trueFor;
    const sending = this.account.call('EMPLOYEE.PUNCH.ADD_PUNCH', punch, {
      transaction,
      headers: { PunchSource },
      deadline: until,
    });
    onTheirWay.set(
      personOf(this.account),
      sending.catch(() => undefined),
    );
    let isSaved = false;
    try {
      const answer = await sending;
      isSaved = true;
      this.arrive(note);
      if (answer?.Value) void this.show(new AddPunchWarningMessage(answer.Value));
    } catch (error) {
      Tracker.errors.log(error);
      const said = refusalTextOf(error);
      if (said || error instanceof TimeRefusal) {
        void this.show(
          new AddPunchErrorMessage(
            `${(error as TimeRefusal).statusCode ?? ''}`,
            said ?? ('app.time.punch.refused' satisfies Key),
          ),
        );
      } else if (isRefusal(error))
        this.fail(`app.time.punch.${error instanceof TooLate ? 'tooLate' : 'notSaved'}`);
      else if (this.isThere)
        this.doubt = {
          type,
          workDetails,
          note,
          sentAt,
          previousPunchTime: last,
          arrivesUntil: latestArrival(error),
        };
      else this.fail('app.time.punch.uncertain');
    }
    if (this.isThere) await (isSaved ? this.catchUp(last) : this.findOut());
  }

  /**
   * Waits until the service returns the new punch. While it still returns the one of `before`, the
   * clock would offer the same punch again.
   */
  private async catchUp(before: EmployeeStatus['TransactionUTCDateTime']): Promise<void> {
    const look = async () => {
      await this.clock.again();
      return this.clock.value?.status.TransactionUTCDateTime;
    };
    const until = (last: typeof before) =>
      !this.isThere || !last || !before || parseServiceTime(last) > parseServiceTime(before);
    await poll(look, { until, longest: 5000 }).catch(logAndSwallow('The punch is not told yet.'));
  }

  /**
   * Loads the current status. While it doesn't show whether the lost punch was saved, this is
   * repeated.
   */
  private async findOut(): Promise<void> {
    await this.clock.again();
    if (!this.doubt || !this.isThere) return;
    this.fail('app.time.punch.unknownYet');
    // Without a status, the service has refused access. Trying again would show the sign-in again
    // and again.
    if (this.clock.value)
      setTimeout(() => void (this.doubt && this.isThere && this.findOut()), lookAgainAfter);
  }

  /**
   * The punch and its note are saved. A note that was written meanwhile belongs to the next punch.
   */
  private arrive(note: string) {
    if (this.note === note) this.note = '';
    this.chosenWorkDetails = undefined;
    const said = textOf(this.settings.toast);
    const former = this.formerPerson();
    void toast(former ? `${former}: ${said}` : said, 3000);
    this.totals.freeze();
    this.hasPunched = true;
    sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
  }

  /** Loads the employee's current status. */
  private async look(account: TimeAccount) {
    // Waits only if a punch is being sent. Otherwise the request would be sent later than
    // necessary.
    const punch = onTheirWay.get(personOf(account));
    if (punch) await punch;
    const found = await Promise.all([account.status(), account.preference(), account.user()]).catch(
      (error) => {
        if (isUnknownUserError(error)) return null;
        throw error;
      },
    );
    if (!found) return null;
    const [status, preference, user] = found;
    const now = await account.clock();
    if (this.isThere) this.receive(status);
    return { status, preference, user, now };
  }

  private receive(status: EmployeeStatus) {
    this.seenAt = Date.now();
    if (this.doubt) this.settle(this.doubt, status);
    this.totals.receive(status);
    this.endTimers();
    this.countLater = setTimeout(
      this.totals.refresh,
      this.hasPunched ? this.settings.countsAfter : afterwards,
    );
    this.hasPunched = false;
    this.completeLater = setTimeout(() => {
      void this.expectNext(status);
      if (this.levelsDay !== this.today || this.levels.state === 'failed') void this.learnLevels();
    }, afterwards);
  }

  private settle(doubt: LostPunch, status: EmployeeStatus) {
    const fate = fateOf(doubt, status);
    if (!fate) return;
    this.doubt = undefined;
    this.failure = undefined;
    if (fate === 'saved') this.arrive(doubt.note);
    else this.fail(`app.time.punch.${fate}`);
  }

  private learnLevels(): Promise<void> {
    this.levelsDay = this.today;
    return this.levels.run(this.today);
  }

  private endTimers() {
    clearTimeout(this.countLater);
    clearTimeout(this.completeLater);
  }

  private async expectNext({ StatusType }: EmployeeStatus) {
    if (StatusType === undefined) return;
    const asked = this.account.value('EMPLOYEE.PUNCH.GET_NEXT_LOGICAL_TRANSACTION_TYPE', {
      StatusType,
    });
    const answer = await this.expectations.take(
      asked.catch(logAndSwallow('The next punch is not known.')),
    );
    if (answer === OVERTAKEN) return;
    this.next = answer ?? 0;
  }

  /** Today's date in the company's time zone. */
  private get today(): Day {
    return dayIn(this.clock.value?.now() ?? companyTime());
  }

  /** The service sends one total, or one for each shift. */
  private async countToday(): Promise<Seconds | undefined> {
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
  private bookedOn(status: EmployeeStatus): WorkDetails {
    if (this.chosenWorkDetails) return this.chosenWorkDetails;
    const proposed = isAway(status.StatusType) ? this.workDetails : undefined;
    return { ...nothingChosen, ...proposed, LaborLevelDetailID: 0 };
  }

  /**
   * Returns false for companies without departments. If the levels can't be loaded, returns true,
   * and the drawer shows the error.
   */
  private async hasChoice(): Promise<boolean> {
    const levels = await laborLevels(this.account, this.today).catch(() => undefined);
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
    if (!this.isThere) {
      this.fail('app.time.punch.notAsked');
      return undefined;
    }
    const answer = await open();
    this.pressedAt = Date.now();
    return answer;
  }

  private fail(text: Key) {
    if (this.isThere) this.failure = text;
    else void this.show(new AddPunchErrorMessage('', text));
  }
  private show(message: VandrelMessage) {
    message.header = this.formerPerson();
    return showMessage(message);
  }

  /**
   * Returns the employee's name if support staff have moved on to another employee. The message
   * then has to name them.
   */
  private formerPerson(): string | undefined {
    const status = this.clock.value?.status;
    if (this.isThere || !this.account.isSupport || !status) return undefined;
    return standardFormatName(status.FirstName, status.LastName);
  }

  private lookAgain() {
    if (!this.punching) void this.clock.again();
  }
  private comeBack() {
    if (document.hidden || this.punching) return;
    this.totals.tick();
    const isFresh = this.isKnown && Date.now() - this.seenAt < staleAfter;
    if (!isFresh && navigator.onLine) this.lookAgain();
  }
}
