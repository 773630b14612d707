import type { Day } from '@vandrel/core/day';
import { EditForm } from '@vandrel/framework/edit-form';
import {
  DataError,
  isMissing,
  isRefusal,
  logAndSwallow,
  objection,
  type RestOperationError,
} from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { tabStorage, userStorageKey } from '@vandrel/framework/local-storage';
import { LocaleService } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { poll } from '@vandrel/framework/poll';
import { Tracker } from '@vandrel/framework/tracking';
import {
  compact,
  difference,
  differenceBy,
  isEqual,
  mapValues,
  omit,
  partition,
  unionBy,
  uniqBy,
} from 'es-toolkit';
import { when } from 'mobx';
import type { UserId } from '../records/records';
import { type PeopleOffByDay, readPeopleOff } from '../schedule/schedule-client';
import type { ManyAction, ManyPeopleEnvironment, ManyPerson } from './action';
import { peopleWithClosedCards } from './closed-cards';
import { type PeopleListController, peopleList } from './people-list';
import { type BatchAnswer, type BatchResult, hasOutcome } from './records';

/**
 * The longest time to wait for the result, in milliseconds. A change for hundreds of people takes
 * the service several minutes.
 */
const longestWait = 5 * 60_000;

interface RefusedPerson {
  person: ManyPerson;
  /** Undefined if the service gives no reason. */
  reason: string | undefined;
}
export interface ManyPeopleOutcome {
  changedPeople: readonly ManyPerson[];
  refusedPeople: readonly RefusedPerson[];
  /** People with closed time cards. No request was sent for them. */
  leftOutPeople: readonly ManyPerson[];
  /**
   * True if the service had already received an earlier try with other data, and saved that one.
   */
  isEarlier: boolean;
}

/**
 * A request that the service may have received. After a reload, only its people are known, not its
 * details.
 */
interface SentRequest {
  details?: object;
  people: readonly ManyPerson[];
  /** Who didn't get these days off, because they already had them. */
  peopleOff?: PeopleOffByDay;
}
interface Submission {
  /**
   * The id of the request. It stays the same until there is a response, so that the service saves a
   * retry only once.
   */
  id: string;
  inDoubt: readonly SentRequest[];
}
const newSubmission = (): Submission => ({ id: crypto.randomUUID(), inDoubt: [] });

/** One change for many people: its details, its people and its result. */
export class ManyPeopleRun {
  readonly edit: EditForm<any>;
  readonly list: PeopleListController;
  /** Everybody the change is for, if there is no step to select people. */
  private everybody: readonly ManyPerson[] = [];
  private deselected: readonly ManyPerson[] = [];
  outcome: ManyPeopleOutcome | undefined = undefined;
  /**
   * People who may already have been changed, although the service can't confirm it. Another
   * request could change them twice.
   */
  peopleInDoubt: readonly ManyPerson[] = [];
  /** The details that were checked last. */
  private acceptedDetails: object | undefined = undefined;

  private constructor(
    readonly id: string,
    readonly action: ManyAction,
    readonly host: ManyPeopleEnvironment,
    readonly options: unknown,
    private submission: Submission,
  ) {
    this.edit = new EditForm<any>({
      ...action,
      start: action.initialDetails(options, host),
      save: () => undefined,
    });
    this.list = peopleList(() => this.findPeople(), action);
    observed(this);
  }

  static async begin(
    id: string,
    action: ManyAction,
    host: ManyPeopleEnvironment,
  ): Promise<ManyPeopleRun> {
    const options = await action.load(host);
    const unfinished = tabStorage.get<Submission>(storageKeyOf(id, host));
    const run = new ManyPeopleRun(id, action, host, options, unfinished ?? newSubmission());
    if (unfinished) await run.findEarlierOutcome();
    return run;
  }

  get details(): any {
    return this.edit.value;
  }
  get isDirty(): boolean {
    return !this.outcome && (this.edit.isDirty() || this.list.selected.length > 0);
  }
  /** The selected people, or everybody if there is no selection. */
  get selectedPeople(): readonly ManyPerson[] {
    const { way, chosenPeople } = this.action;
    if (way.includes('people')) return this.list.selected;
    return chosenPeople?.(this.details) ?? this.everybody;
  }
  /** The selected people whose time cards are closed by then. */
  get leftOutPeople(): readonly ManyPerson[] {
    const { action, details, host } = this;
    return action.firstChangedMoment
      ? peopleWithClosedCards(this.selectedPeople, action.firstChangedMoment(details, host), host)
      : [];
  }
  get people(): readonly ManyPerson[] {
    const leftOut = new Set(this.leftOutPeople);
    return this.selectedPeople.filter((person) => !leftOut.has(person));
  }
  get outcomeText(): string {
    const { text } = inject(LocaleService);
    const { changedPeople } = this.outcome!;
    if (changedPeople.length === 0) return text('vandrel.app.time.many.nobody');
    return text('vandrel.app.time.many.done', [text(this.action.doneText), changedPeople.length]);
  }

  get isAccepted(): boolean {
    return this.acceptedDetails === this.details;
  }
  /** Checks the details, and throws if something is wrong or missing. */
  accept(): void {
    const fault = this.action.check?.(this.details);
    if (fault) throw objection(fault);
    this.acceptedDetails = this.details;
  }

  private async findPeople(): Promise<readonly ManyPerson[]> {
    const { action, host, details, list } = this;
    const people = compact(await action.people(host, details));
    const newlyDeselected = differenceBy(list.selected, people, idOf);
    this.deselected = unionBy(this.droppedOut, newlyDeselected, idOf);
    return people;
  }
  /**
   * Selected people who were deselected because the changed details aren't possible for them. They
   * stay in this list until the user selects them again.
   */
  get droppedOut(): readonly ManyPerson[] {
    return this.deselected.filter((person) => !this.list.isTicked(person));
  }

  /** Loads the people for the review, if there is no step to select them. */
  async countEverybody(): Promise<void> {
    const { way, chosenPeople, people } = this.action;
    if (way.includes('people') || chosenPeople) return;
    const everybody = compact(await people(this.host, this.details));
    this.everybody = everybody;
  }

  /**
   * Waits for the list, as it may still contain people for whom the new details aren't possible.
   */
  async mustHaveChosenPeople(): Promise<void> {
    await when(() => this.list.state !== 'loading');
    if (this.list.state === 'failed') throw objection('vandrel.app.time.many.people.failed');
    if (this.list.selected.length === 0) throw objection('vandrel.app.time.many.people.none');
  }

  /**
   * Rejects if it is unknown whether the service has received the request. Then it can be sent
   * again, and nobody is changed twice.
   */
  async send(): Promise<void> {
    this.accept();
    const { action, details, options, host, leftOutPeople, submission } = this;
    if (this.people.length === 0) throw objection('vandrel.app.time.many.nobodyLeft');
    await action.confirm?.(details, this.people);
    const daysOff = action.daysOff?.(details) ?? [];
    const peopleOff = await this.readPeopleOff(daysOff);
    const isAlreadyOff = ({ UserID }: ManyPerson) =>
      daysOff.length > 0 && daysOff.every((day) => peopleOff[day]!.includes(UserID));
    const [peopleAlreadyOff, people] = partition(this.people, isAlreadyOff);
    const reason = inject(LocaleService).text('vandrel.app.time.many.off');
    const refusedPeople = peopleAlreadyOff.map((person) => ({ person, reason }));
    const sentRequest = { details, people, peopleOff };
    const earlierRequests = submission.inDoubt;
    const inDoubt = [...earlierRequests, sentRequest];
    if (people.length === 0)
      return this.end({ Success: false }, inDoubt, {
        refusedPeople,
        leftOutPeople,
        isEarlier: false,
      });
    this.store({ ...submission, inDoubt });
    let answer: BatchAnswer;
    try {
      answer = await action.send(
        { RequestID: submission.id, UserIDs: people.map(idOf) },
        details,
        options,
        host,
        peopleOff,
      );
      if (!hasOutcome(answer)) throw new DataError('The service has not said what was done.');
    } catch (error) {
      if (isRefusal(error)) {
        // The service has refused this request. An earlier one may still have been saved.
        this.store(earlierRequests.length === 0 ? undefined : submission);
        throw error;
      }
      const isTimeout = (error as RestOperationError).causedBy?.xhrStatus === 'timeout';
      // After a timeout, the service may still be working on it. Wait for the result: if the user
      // started again, people could be changed twice.
      const found = await (isTimeout ? this.waitForOutcome() : this.readOutcome());
      if (!found?.Outcome) {
        Tracker.errors.log(error);
        throw found ? error : objection('vandrel.app.time.many.lost');
      }
      answer = { ...found.Outcome, IsRepeated: true };
    }
    const hasOtherRequests = earlierRequests.some((earlier) => !isEqual(earlier, sentRequest));
    const isEarlier = Boolean(answer.IsRepeated) && hasOtherRequests;
    this.end(answer, inDoubt, { refusedPeople, leftOutPeople, isEarlier });
  }

  /**
   * Returns who is already off on these days. Days off that an earlier try may have given don't
   * count, because the service saves a retry only once.
   */
  private async readPeopleOff(daysOff: readonly Day[]): Promise<PeopleOffByDay> {
    const { inDoubt } = this.submission;
    const peopleOffNow = await readPeopleOff(this.host.account, this.people.map(idOf), daysOff);
    return mapValues(peopleOffNow, (userIds, day) => {
      const mayHaveGotDay = inDoubt.flatMap(({ people, peopleOff }) =>
        peopleOff?.[day] ? difference(people.map(idOf), peopleOff[day]) : [],
      );
      return difference(userIds, mayHaveGotDay);
    });
  }

  /**
   * The user reloaded or left the page before the response arrived. Now they get the result, before
   * they enter the same again.
   */
  private async findEarlierOutcome(): Promise<void> {
    const found = await this.readOutcome().catch(() => this.giveUp());
    if (!found?.Outcome) return;
    const { inDoubt } = this.submission;
    this.end(found.Outcome, inDoubt, { refusedPeople: [], leftOutPeople: [], isEarlier: true });
  }

  /** The service can't tell the result of the request. */
  private giveUp(): undefined {
    const people = this.submission.inDoubt.flatMap((request) => request.people);
    this.store(undefined);
    this.peopleInDoubt = uniqBy(people, idOf);
  }

  private end(
    answer: BatchAnswer,
    inDoubt: readonly SentRequest[],
    knownBefore: Omit<ManyPeopleOutcome, 'changedPeople'>,
  ): void {
    this.store(undefined);
    const peopleOfAllRequests = inDoubt.flatMap(({ people }) => people);
    const { changedPeople, refusedPeople } = outcomeIn(
      answer,
      inDoubt.at(-1)!.people,
      peopleOfAllRequests,
    );
    this.outcome = {
      ...knownBefore,
      changedPeople,
      refusedPeople: [...refusedPeople, ...knownBefore.refusedPeople],
    };
  }

  get canTryAgain(): boolean {
    const { way, detailsForPeople } = this.action;
    const canSelectPeople = way.includes('people') || detailsForPeople !== undefined;
    return this.outcome!.refusedPeople.length > 0 && canSelectPeople;
  }
  /** Selects only the people whom the service refused, to retry for them. */
  tryAgain(): void {
    const refused = this.outcome!.refusedPeople.map(({ person }) => person);
    const { detailsForPeople } = this.action;
    if (detailsForPeople) this.edit.change(detailsForPeople(this.details, refused));
    const isTicked = false;
    this.list.tick(this.list.selected, isTicked);
    this.list.tick(refused);
    this.deselected = [];
    this.outcome = undefined;
  }

  /**
   * Stores the submission in this tab, so that it keeps its id after a reload. Without one, the
   * next request gets a new id.
   */
  private store(submission: Submission | undefined): void {
    this.submission = submission ?? newSubmission();
    const stored = submission && {
      ...submission,
      inDoubt: submission.inDoubt.map((request) => omit(request, ['details'])),
    };
    tabStorage.set(storageKeyOf(this.id, this.host), stored);
  }

  private askForOutcome() {
    const { account } = this.host;
    return account.call('ADMIN.BATCHACTION.GET_OUTCOME', { RequestID: this.submission.id });
  }
  /** Returns `undefined` if the service can't be reached. */
  private readOutcome() {
    return this.askForOutcome().catch((error) => this.handleUnknownOutcome(error));
  }
  /** Like `readOutcome`, but waits until there is a result. */
  private waitForOutcome() {
    return poll(() => this.askForOutcome(), {
      until: ({ Outcome }) => Boolean(Outcome),
      maxDuration: longestWait,
    }).catch((error) => this.handleUnknownOutcome(error));
  }
  private handleUnknownOutcome(error: unknown) {
    // A service without `GET_OUTCOME` doesn't recognize repeated requests either. So a retry could
    // change people twice.
    if (isMissing(error)) {
      // Days off are safe: without `peopleOff`, a retry skips those that this request has given.
      const inDoubt = this.submission.inDoubt.map((request) => omit(request, ['peopleOff']));
      this.store({ ...this.submission, inDoubt });
      throw objection('vandrel.app.time.many.unsure');
    }
    return logAndSwallow('What has become of a change for many people is not known.')(error);
  }
}

const storageKeyOf = (id: string, { account }: ManyPeopleEnvironment) =>
  userStorageKey(`many people ${account.caid} ${id}`);
const idOf = ({ UserID }: ManyPerson): UserId => UserID;

/**
 * Sorts the people into changed and refused. A person without a result wasn't changed. The result
 * may be that of an earlier request, so it can contain people of any request.
 */
function outcomeIn(
  { Results = [], Success }: BatchAnswer,
  peopleOfLastRequest: readonly ManyPerson[],
  peopleOfAllRequests: readonly ManyPerson[],
): Pick<ManyPeopleOutcome, 'changedPeople' | 'refusedPeople'> {
  if (Results.length === 0) {
    if (Success) return { changedPeople: peopleOfLastRequest, refusedPeople: [] };
    const refusedPeople = peopleOfLastRequest.map((person) => ({ person, reason: undefined }));
    return { changedPeople: [], refusedPeople };
  }
  const results = new Map(Results.map((one): [UserId, BatchResult] => [one.UserID, one]));
  const lastUserIds = new Set(peopleOfLastRequest.map(idOf));
  const people = uniqBy(peopleOfAllRequests, idOf).filter(
    ({ UserID }) => lastUserIds.has(UserID) || results.has(UserID),
  );
  const [changedPeople, refusedPeople] = partition(
    people,
    ({ UserID }) => results.get(UserID)?.Success ?? false,
  );
  return {
    changedPeople,
    refusedPeople: refusedPeople.map((person) => ({
      person,
      reason: results.get(person.UserID)?.Message,
    })),
  };
}
