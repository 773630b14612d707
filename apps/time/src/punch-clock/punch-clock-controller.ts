import { type Day, parseServiceTime } from '@vandrel/core/day';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { standardFormatName } from '@vandrel/core/person-name';
import { DeviceProfile } from '@vandrel/framework/device';
import { afterDoubleTap } from '@vandrel/framework/double-click-guard';
import { isRefusal, logAndSwallow, withTimeout } from '@vandrel/framework/errors';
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
import { isUnknownUserError, refusalTextOf, ServiceClock, type TimeAccount, TimeRefusal, TooLate } from '@vandrel/time/account';
import { dayIn, dayInUtc } from '@vandrel/time/clock';
import { isAway, type PunchType } from '@vandrel/time/codes';
import { laborLevels, nothingChosen } from '@vandrel/time/labor-levels';
import { AddPunchErrorMessage, AddPunchWarningMessage } from '@vandrel/time/messages';
import { onNotice, sendNotice } from '@vandrel/time/notices';
import { companyTime } from '@vandrel/time/periods';
import type { EmployeeStatus, PromptAnswer, PunchPrompt, Seconds, WorkDetails } from '@vandrel/time/records';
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

/** In milliseconds. */
const tick = 15_000;
/** The clock can be tapped first; what else it shows is asked for once that is drawn. */
const afterwards = 50;
/** Whoever comes back to the page after this may have punched elsewhere. */
const staleAfter = 60_000;
/** A punch counts from when it arrives: one that a sign-in has held back for longer, or a phone asleep, would be wrong. */
const trueFor = 60_000;
/** So long a punch waits for where its person stands by now: it counts from when it arrives. */
const patience = 2000;
/** A slow line may still bring a punch that has no answer. */
const lookAgainAfter = 20_000;

export const longestNote = 100;

/**
 * Punches that are being sent, by person: a clock that is opened meanwhile, on another screen, waits to see what has become of them.
 * Staff who come back to somebody have another account of theirs.
 */
const onTheirWay = new Map<string, Promise<unknown>>();
const personOf = ({ caid, userGuid }: TimeAccount) => `${caid} ${userGuid}`;

/** The clock of one person in one company. */
export class PunchClockController {
  private readonly serviceClock = inject(ServiceClock);
  /** What has come stays when it can't be read anew. */
  readonly clock = new Load((account: TimeAccount) => this.look(account));
  readonly levels = new Load((day: Day) => laborLevels(this.account, day));
  readonly totals = new ShiftTotals(() => this.countToday());
  /** What the service expects next; 0 for nothing in particular. */
  next: PunchType = 0;
  /** What has been tapped, until the clock can be tapped again. */
  punching: OwnPunch | undefined = undefined;
  note = '';
  /** Where the next punch is booked, once somebody has said so. */
  chosenWorkDetails: WorkDetails | undefined = undefined;
  failure: Key | undefined = undefined;
  private doubt: LostPunch | undefined = undefined;
  settings: PunchClockSettings = punchClockSettingsFor('');
  private isThere = false;
  private seenAt = 0;
  /** For which the levels are. */
  private levelsDay: Day | undefined;
  /** When somebody pressed the button that means the punch: its own, or that of the last question before it. */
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
    // A phone that wakes up has no connection yet.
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
    return { category: 'TimeApp', variable: 'Performance', tags: ['employee', 'punchwidget', this.settings.tag] };
  }

  /** Whether it is known where its person stands. Until then nobody punches: it might be there twice. */
  get isKnown(): boolean {
    return !this.doubt && this.clock.state !== 'failed';
  }

  get isNoteTooLong(): boolean {
    return this.note.length > longestNote;
  }
  writeNote(note: string) {
    this.note = note;
  }

  /** Where the next punch is booked; nothing before that is known. */
  get workDetails(): WorkDetails | undefined {
    const clock = this.clock.value;
    const levels = this.levels.value;
    return this.chosenWorkDetails ?? (clock && levels ? proposedWorkDetails(clock.status, levels) : undefined);
  }
  /** What is said of it: whoever is at work may be anywhere, unless the service tells. */
  get namedWorkDetails(): WorkDetails | undefined {
    const status = this.clock.value?.status;
    return this.chosenWorkDetails || (status && isPlaceKnown(status)) ? this.workDetails : undefined;
  }

  async punch(type: OwnPunch): Promise<void> {
    const clock = this.clock.value;
    if (!clock || this.punching || !this.isKnown || this.isNoteTooLong) return;
    const stop = startMeasure('Punch Click --> Punch Response Displayed', { category: 'Time & Attendance' });
    this.punching = type;
    const tappedAt = Date.now();
    this.pressedAt = tappedAt;
    this.failure = undefined;
    try {
      // A screen that was on overnight: from today on they may belong elsewhere, and other work is planned.
      if (this.levelsDay && this.levelsDay !== this.today) await Promise.all([this.clock.again(), this.learnLevels()]);
      const { preference, user, status: seen } = this.clock.value ?? clock;
      // At once, beside what is looked up before: somebody waits with their coat on.
      const prompts = questionsAt(type, this.account);
      prompts.catch(() => undefined);
      const [status, where] = await Promise.all([
        this.standing(seen, type),
        user.TrackGeolocation && DeviceProfile.isMobile ? readCoordinates() : unknownCoordinates,
      ]);
      if (!status) return;
      const isAsked = !this.chosenWorkDetails && asksWorkDetails(type, preference) && (await this.hasChoice());
      const workDetails = isAsked ? await this.askWorkDetails(status, type) : this.bookedOn(status);
      const answers = workDetails && (await this.askQuestions(type, await prompts));
      if (!workDetails || !answers) return;
      // A question may have stood there for hours.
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

  /** Where its person stands by now; nothing when they have punched elsewhere: the same once more would be another punch. */
  private async standing(seen: EmployeeStatus, type: OwnPunch): Promise<EmployeeStatus | undefined> {
    const now = await withTimeout(this.account.status(), patience).catch(logAndSwallow('It is not known where its person stands by now.'));
    const status = latestOf(seen, now);
    if (status.StatusType === seen.StatusType || isOfferedAt(status.StatusType, type)) return status;
    sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
    await this.clock.again();
    return undefined;
  }

  /** For the next punch, which then asks no more for it. */
  async changeWorkDetails(): Promise<void> {
    const clock = this.clock.value;
    if (!clock || this.punching) return;
    startMeasure('Edit Work Details Click --> Save Edits Click', { category: 'Time & Attendance', variable: 'User Workflow' });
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
    const sending = this.account.call('EMPLOYEE.PUNCH.ADD_PUNCH', punch, { transaction, headers: { PunchSource }, deadline: until });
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
          new AddPunchErrorMessage(`${(error as TimeRefusal).statusCode ?? ''}`, said ?? ('app.time.punch.refused' satisfies Key)),
        );
      } else if (isRefusal(error)) this.fail(`app.time.punch.${error instanceof TooLate ? 'tooLate' : 'notSaved'}`);
      else if (this.isThere) this.doubt = { type, workDetails, note, sentAt, previousPunchTime: last, arrivesUntil: latestArrival(error) };
      else this.fail('app.time.punch.uncertain');
    }
    if (this.isThere) await (isSaved ? this.catchUp(last) : this.findOut());
  }

  /** Nobody is offered the same once more by a service that still tells the punch `before`. */
  private async catchUp(before: EmployeeStatus['TransactionUTCDateTime']): Promise<void> {
    const look = async () => {
      await this.clock.again();
      return this.clock.value?.status.TransactionUTCDateTime;
    };
    const until = (last: typeof before) => !this.isThere || !last || !before || parseServiceTime(last) > parseServiceTime(before);
    await poll(look, { until, longest: 5000 }).catch(logAndSwallow('The punch is not told yet.'));
  }

  /** Where the person stands by now. While that doesn't tell what has become of a punch without an answer, it is looked up again. */
  private async findOut(): Promise<void> {
    await this.clock.again();
    if (!this.doubt || !this.isThere) return;
    this.fail('app.time.punch.unknownYet');
    // Nothing is left once the service refuses it: whoever has declined to sign in would be asked to again and again.
    if (this.clock.value) setTimeout(() => void (this.doubt && this.isThere && this.findOut()), lookAgainAfter);
  }

  /** It has been recorded, with the note. What was written meanwhile is for the next one. */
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

  /** Where the person stands. */
  private async look(account: TimeAccount) {
    // Without a detour where there is none: the first to ask is answered first.
    const punch = onTheirWay.get(personOf(account));
    if (punch) await punch;
    const found = await Promise.all([account.status(), account.preference(), account.user()]).catch((error) => {
      if (isUnknownUserError(error)) return null;
      throw error;
    });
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
    this.countLater = setTimeout(this.totals.refresh, this.hasPunched ? this.settings.countsAfter : afterwards);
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
    const asked = this.account.value('EMPLOYEE.PUNCH.GET_NEXT_LOGICAL_TRANSACTION_TYPE', { StatusType });
    const answer = await this.expectations.take(asked.catch(logAndSwallow('The next punch is not known.')));
    if (answer === OVERTAKEN) return;
    this.next = answer ?? 0;
  }

  /** Where the company is. */
  private get today(): Day {
    return dayIn(this.clock.value?.now() ?? companyTime());
  }

  /** The service tells one figure, or one for each shift. */
  private async countToday(): Promise<Seconds | undefined> {
    const day = dayInUtc(this.today);
    const totals = await this.account.rows('EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS', { StartDateTime: day, EndDateTime: day });
    return totals.length > 0 ? sum(totals) : undefined;
  }

  /** Somebody at work stays where they are; before that, the service knows the unit, and the page the rest. */
  private bookedOn(status: EmployeeStatus): WorkDetails {
    if (this.chosenWorkDetails) return this.chosenWorkDetails;
    const proposed = isAway(status.StatusType) ? this.workDetails : undefined;
    return { ...nothingChosen, ...proposed, LaborLevelDetailID: 0 };
  }

  /** Without departments there is nothing to ask. Where nobody can say, the question itself does. */
  private async hasChoice(): Promise<boolean> {
    const levels = await laborLevels(this.account, this.today).catch(() => undefined);
    return levels?.assignments.length !== 0;
  }

  private askWorkDetails(status: EmployeeStatus, type?: OwnPunch): Promise<WorkDetails | undefined> {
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

  /** No answers where the company has no questions, and nothing when somebody leaves them. */
  private async askQuestions(type: OwnPunch, prompts: PunchPrompt[]): Promise<PromptAnswer[] | undefined> {
    if (prompts.length === 0) return [];
    const context = { prompts, action: kindOf(type).text };
    return this.ask(() => askInDrawer('vandrel.app.time.employee.drawers.PunchPromptDrawer', context));
  }

  /** Nobody is asked on another screen, to which they have gone on meanwhile. */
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

  /** Staff may have turned to somebody else meanwhile: what is said about this one then needs the name. */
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
