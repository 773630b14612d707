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
const longest = 5 * 60_000;

export interface ManyPeopleOutcome {
  changed: readonly ManyPerson[];
  refused: readonly { person: ManyPerson; why: string | undefined }[];
  /** People with closed time cards. No request was sent for them. */
  leftOut: readonly ManyPerson[];
  /**
   * True if the service had already received an earlier try with other data, and saved that one.
   */
  isEarlier: boolean;
}

/**
 * A request that the service may have received. After a reload, only its people are known, not its
 * details.
 */
interface Sent {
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
  inDoubt: readonly Sent[];
}
const newSubmission = (): Submission => ({ id: crypto.randomUUID(), inDoubt: [] });

/** One change for many people: its details, its people and its result. */
export class ManyPeopleRun {
  readonly edit: EditForm<any>;
  readonly list: PeopleListController;
  /** Everybody the change is for, if there is no step to select people. */
  private everybody: readonly ManyPerson[] = [];
  private gone: readonly ManyPerson[] = [];
  outcome: ManyPeopleOutcome | undefined = undefined;
  /**
   * People who may already have been changed, although the service can't confirm it. Another
   * request could change them twice.
   */
  inDoubt: readonly ManyPerson[] = [];
  private accepted: object | undefined = undefined;

  private constructor(
    readonly id: string,
    readonly action: ManyAction,
    readonly host: ManyPeopleEnvironment,
    readonly options: unknown,
    private request: Submission,
  ) {
    this.edit = new EditForm<any>({
      ...action,
      start: action.initialDetails(options, host),
      save: () => undefined,
    });
    this.list = peopleList(() => this.findPeople(), action.isBrief);
    observed(this);
  }

  static async begin(
    id: string,
    action: ManyAction,
    host: ManyPeopleEnvironment,
  ): Promise<ManyPeopleRun> {
    const options = await action.load(host);
    const request = tabStorage.get<Submission>(keptAs(id, host));
    const run = new ManyPeopleRun(id, action, host, options, request ?? newSubmission());
    if (request) await run.lookBack();
    return run;
  }

  get details(): any {
    return this.edit.value;
  }
  get isDirty(): boolean {
    return !this.outcome && (this.edit.isDirty() || this.list.selected.length > 0);
  }
  /** The selected people, or everybody if there is no selection. */
  get chosen(): readonly ManyPerson[] {
    const { way, chosenPeople } = this.action;
    if (way.includes('people')) return this.list.selected;
    return chosenPeople?.(this.details) ?? this.everybody;
  }
  /** The selected people whose time cards are closed by then. */
  get leftOut(): readonly ManyPerson[] {
    const { action, details, host } = this;
    return action.firstChangedMoment
      ? peopleWithClosedCards(this.chosen, action.firstChangedMoment(details, host), host)
      : [];
  }
  get people(): readonly ManyPerson[] {
    const out = new Set(this.leftOut);
    return this.chosen.filter((one) => !out.has(one));
  }
  get outcomeText(): string {
    const { text } = inject(LocaleService);
    const { length } = this.outcome!.changed;
    if (length === 0) return text('vandrel.app.time.many.nobody');
    return text('vandrel.app.time.many.done', [text(this.action.doneText), length]);
  }

  get isAccepted(): boolean {
    return this.accepted === this.details;
  }
  /** Checks the details, and throws if something is wrong or missing. */
  accept(): void {
    const fault = this.action.check?.(this.details);
    if (fault) throw objection(fault);
    this.accepted = this.details;
  }

  private async findPeople(): Promise<readonly ManyPerson[]> {
    const { action, host, details, list } = this;
    const found = compact(await action.people(host, details));
    this.gone = unionBy(this.droppedOut, differenceBy(list.selected, found, idOf), idOf);
    return found;
  }
  /**
   * Selected people who were deselected because the changed details aren't possible for them. They
   * stay in this list until the user selects them again.
   */
  get droppedOut(): readonly ManyPerson[] {
    return this.gone.filter((one) => !this.list.isTicked(one));
  }

  /** Loads the people for the review, if there is no step to select them. */
  async countEverybody(): Promise<void> {
    const { way, chosenPeople, people } = this.action;
    if (way.includes('people') || chosenPeople) return;
    const all = compact(await people(this.host, this.details));
    this.everybody = all;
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
    const { action, details, options, host, leftOut, request } = this;
    if (this.people.length === 0) throw objection('vandrel.app.time.many.nobodyLeft');
    await action.confirm?.(details, this.people);
    const daysOff = action.daysOff?.(details) ?? [];
    const peopleOff = await this.readPeopleOff(daysOff);
    const [off, people] = partition(
      this.people,
      ({ UserID }) =>
        daysOff.length > 0 && daysOff.every((day) => peopleOff[day]!.includes(UserID)),
    );
    const why = inject(LocaleService).text('vandrel.app.time.many.off');
    const refused = off.map((person) => ({ person, why }));
    const sent = { details, people, peopleOff };
    const before = request.inDoubt;
    const inDoubt = [...before, sent];
    if (people.length === 0)
      return this.end({ Success: false }, inDoubt, { refused, leftOut, isEarlier: false });
    this.keep({ ...request, inDoubt });
    let answer: BatchAnswer;
    try {
      answer = await action.send(
        { RequestID: request.id, UserIDs: people.map(idOf) },
        details,
        options,
        host,
        peopleOff,
      );
      if (!hasOutcome(answer)) throw new DataError('The service has not said what was done.');
    } catch (error) {
      if (isRefusal(error)) {
        // The service has refused this request. An earlier one may still have been saved.
        this.keep(before.length === 0 ? undefined : request);
        throw error;
      }
      const isLate = (error as RestOperationError).causedBy?.xhrStatus === 'timeout';
      // After a timeout, the service may still be working on it. Wait for the result: if the user
      // started again, people could be changed twice.
      const found = await this.findOut(isLate);
      if (!found?.Outcome) {
        Tracker.errors.log(error);
        throw found ? error : objection('vandrel.app.time.many.lost');
      }
      answer = { ...found.Outcome, IsRepeated: true };
    }
    const isEarlier = Boolean(answer.IsRepeated) && before.some((one) => !isEqual(one, sent));
    this.end(answer, inDoubt, { refused, leftOut, isEarlier });
  }

  /**
   * Returns who is already off on these days. Days off that an earlier try may have given don't
   * count, because the service saves a retry only once.
   */
  private async readPeopleOff(daysOff: readonly Day[]): Promise<PeopleOffByDay> {
    const { inDoubt } = this.request;
    const found = await readPeopleOff(this.host.account, this.people.map(idOf), daysOff);
    return mapValues(found, (ids, day) => {
      const mayHaveGotIt = inDoubt.flatMap(({ people, peopleOff }) =>
        peopleOff?.[day] ? difference(people.map(idOf), peopleOff[day]) : [],
      );
      return difference(ids, mayHaveGotIt);
    });
  }

  /**
   * The user reloaded or left the page before the response arrived. Now they get the result, before
   * they enter the same again.
   */
  private async lookBack(): Promise<void> {
    const found = await this.findOut(false).catch(() => this.giveUp());
    if (found?.Outcome)
      this.end(found.Outcome, this.request.inDoubt, { refused: [], leftOut: [], isEarlier: true });
  }

  /** The service can't tell the result of the request. */
  private giveUp(): undefined {
    const people = this.request.inDoubt.flatMap((sent) => sent.people);
    this.keep(undefined);
    this.inDoubt = uniqBy(people, idOf);
  }

  private end(
    answer: BatchAnswer,
    inDoubt: readonly Sent[],
    more: Omit<ManyPeopleOutcome, 'changed'>,
  ): void {
    this.keep(undefined);
    const known = inDoubt.flatMap(({ people }) => people);
    const { changed, refused } = judged(answer, inDoubt.at(-1)!.people, known);
    this.outcome = { ...more, changed, refused: [...refused, ...more.refused] };
  }

  get canTryAgain(): boolean {
    const { way, detailsForPeople } = this.action;
    return (
      this.outcome!.refused.length > 0 && (way.includes('people') || detailsForPeople !== undefined)
    );
  }
  /** Selects only the people whom the service refused, to retry for them. */
  tryAgain(): void {
    const refused = this.outcome!.refused.map(({ person }) => person);
    const { detailsForPeople } = this.action;
    if (detailsForPeople) this.edit.change(detailsForPeople(this.details, refused));
    this.list.tick(this.list.selected, false);
    this.list.tick(refused);
    this.gone = [];
    this.outcome = undefined;
  }

  /** Stores the request in this tab, so that it keeps its id after a reload. */
  private keep(request: Submission | undefined): void {
    this.request = request ?? newSubmission();
    const kept = request && {
      ...request,
      inDoubt: request.inDoubt.map((sent) => omit(sent, ['details'])),
    };
    tabStorage.set(keptAs(this.id, this.host), kept);
  }

  /** Returns `undefined` if this request fails as well, or if the result takes too long. */
  private findOut(isLate: boolean) {
    const ask = () =>
      this.host.account.call('ADMIN.BATCHACTION.GET_OUTCOME', { RequestID: this.request.id });
    const unknown = logAndSwallow('What has become of a change for many people is not known.');
    return (
      isLate ? poll(ask, { until: ({ Outcome }) => Boolean(Outcome), longest }) : ask()
    ).catch((error) => {
      // A service without `GET_OUTCOME` doesn't recognize repeated requests either. So a retry
      // could change people twice.
      if (isMissing(error)) {
        // Days off are safe: without `peopleOff`, a retry skips those that this request has given.
        const inDoubt = this.request.inDoubt.map((sent) => omit(sent, ['peopleOff']));
        this.keep({ ...this.request, inDoubt });
        throw objection('vandrel.app.time.many.unsure');
      }
      return unknown(error);
    });
  }
}

const keptAs = (id: string, { account }: ManyPeopleEnvironment) =>
  userStorageKey(`many people ${account.caid} ${id}`);
const idOf = ({ UserID }: ManyPerson): UserId => UserID;

/**
 * Sorts the people into changed and refused. A person without a result wasn't changed. `known`
 * contains everybody the earlier requests may have changed.
 */
function judged(
  { Results = [], Success }: BatchAnswer,
  people: readonly ManyPerson[],
  known: readonly ManyPerson[],
) {
  if (Results.length === 0)
    return Success
      ? { changed: people, refused: [] }
      : { changed: [], refused: people.map((person) => ({ person, why: undefined })) };
  const results = new Map(Results.map((one): [UserId, BatchResult] => [one.UserID, one]));
  const isMeant = new Set(people.map(idOf));
  const all = uniqBy(known, idOf).filter(
    (one) => isMeant.has(one.UserID) || results.has(one.UserID),
  );
  const [changed, others] = partition(all, ({ UserID }) => results.get(UserID)?.Success ?? false);
  return {
    changed,
    refused: others.map((person) => ({ person, why: results.get(person.UserID)?.Message })),
  };
}
