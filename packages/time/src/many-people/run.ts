import { EditForm } from '@vandrel/framework/edit-form';
import { DataError, isMissing, isRefusal, logAndSwallow, objection, type RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { tabStorage, userStorageKey } from '@vandrel/framework/local-storage';
import { LocaleService } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { poll } from '@vandrel/framework/poll';
import { Tracker } from '@vandrel/framework/tracking';
import { compact, differenceBy, isEqual, partition, unionBy, uniqBy } from 'es-toolkit';
import { when } from 'mobx';
import type { UserId } from '../records/records';
import { awayOn } from '../schedule/schedule-client';
import type { ManyAction, ManyPeopleEnvironment, ManyPerson } from './action';
import { peopleWithClosedCards } from './closed-cards';
import { type PeopleList, peopleList } from './people-list';
import { type BatchAnswer, type BatchResult, hasOutcome } from './records';

/** In milliseconds. A change for hundreds of people takes the service longer than any other answer. */
const longest = 5 * 60_000;

export interface ManyPeopleOutcome {
  changed: readonly ManyPerson[];
  /** Each with the reason that the service has given. */
  refused: readonly { person: ManyPerson; why: string | undefined }[];
  /** Nothing was sent for them. */
  leftOut: readonly ManyPerson[];
  /** An earlier try had arrived, with something else in it than what is entered now. */
  isEarlier: boolean;
}

/** What may have arrived. Of what was entered before a reload only the people are known. */
interface Sent {
  details?: object;
  people: readonly ManyPerson[];
}
interface Submission {
  /** Under which it is sent until there is an answer: the service does the same one once. */
  id: string;
  inDoubt: readonly Sent[];
  /** Who was off before the first try: after that, all may be. */
  away?: readonly UserId[];
}
const newSubmission = (): Submission => ({ id: crypto.randomUUID(), inDoubt: [] });

/** One action on its way: what is entered, for whom, and what has become of it. */
export class ManyPeopleRun {
  readonly edit: EditForm<any>;
  readonly list: PeopleList;
  /** Where nobody chooses them: all whom it is for. */
  private everybody: readonly ManyPerson[] = [];
  private gone: readonly ManyPerson[] = [];
  outcome: ManyPeopleOutcome | undefined = undefined;
  /** For whom it may have been done already, as far as nobody can tell: sent again, it would be done twice. */
  inDoubt: readonly ManyPerson[] = [];
  private accepted: object | undefined = undefined;

  private constructor(
    readonly id: string,
    readonly action: ManyAction,
    readonly host: ManyPeopleEnvironment,
    readonly options: unknown,
    private request: Submission,
  ) {
    this.edit = new EditForm<any>({ ...action, start: action.initialDetails(options, host), save: () => undefined });
    this.list = peopleList(() => this.findPeople(), action.isBrief);
    observed(this);
  }

  static async begin(id: string, action: ManyAction, host: ManyPeopleEnvironment): Promise<ManyPeopleRun> {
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
  /** Those whom somebody has chosen for it, or all. */
  get chosen(): readonly ManyPerson[] {
    const { way, chosenPeople } = this.action;
    if (way.includes('people')) return this.list.selected;
    return chosenPeople?.(this.details) ?? this.everybody;
  }
  /** Whose time cards are closed by then. */
  get leftOut(): readonly ManyPerson[] {
    const { action, details, host } = this;
    return action.firstChangedMoment ? peopleWithClosedCards(this.chosen, action.firstChangedMoment(details, host), host) : [];
  }
  get people(): readonly ManyPerson[] {
    const out = new Set(this.leftOut);
    return this.chosen.filter((one) => !out.has(one));
  }
  /** What was done, and for how many. */
  get outcomeText(): string {
    const { text } = inject(LocaleService);
    const { length } = this.outcome!.changed;
    if (length === 0) return text('vandrel.app.time.many.nobody');
    return text('vandrel.app.time.many.done', [text(this.action.doneText), length]);
  }

  get isAccepted(): boolean {
    return this.accepted === this.details;
  }
  /** What is entered is complete. */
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
  /** Who were chosen until something was entered that can’t be for them: also once it can be again, until they are chosen anew. */
  get droppedOut(): readonly ManyPerson[] {
    return this.gone.filter((one) => !this.list.isTicked(one));
  }

  /** For the review, where nobody has chosen them. */
  async countEverybody(): Promise<void> {
    const { way, chosenPeople, people } = this.action;
    if (way.includes('people') || chosenPeople) return;
    const all = compact(await people(this.host, this.details));
    this.everybody = all;
  }

  /** The list may still be on its way for what was entered before, with people whom it can't be for. */
  async mustHaveChosenPeople(): Promise<void> {
    await when(() => this.list.state !== 'loading');
    if (this.list.state === 'failed') throw objection('vandrel.app.time.many.people.failed');
    if (this.list.selected.length === 0) throw objection('vandrel.app.time.many.people.none');
  }

  /** Rejects when nobody knows that it has arrived. Then it can be sent again: nobody is changed twice. */
  async send(): Promise<void> {
    this.accept();
    const { action, details, options, host, leftOut, request } = this;
    if (this.people.length === 0) throw objection('vandrel.app.time.many.nobodyLeft');
    await action.confirm?.(details, this.people);
    const away = request.away ?? (await awayOn(host.account, this.people.map(idOf), action.daysOff?.(details) ?? []));
    const [off, people] = partition(this.people, (one) => away.includes(idOf(one)));
    const why = inject(LocaleService).text('vandrel.app.time.many.off');
    const refused = off.map((person) => ({ person, why }));
    const sent = { details, people };
    const before = request.inDoubt;
    const inDoubt = [...before, sent];
    if (people.length === 0) return this.end({ Success: false }, inDoubt, { refused, leftOut, isEarlier: false });
    this.keep({ ...request, inDoubt, away });
    let answer: BatchAnswer;
    try {
      answer = await action.send({ RequestID: request.id, UserIDs: people.map(idOf) }, details, options, host);
      if (!hasOutcome(answer)) throw new DataError('The service has not said what was done.');
    } catch (error) {
      if (isRefusal(error)) {
        // Of this one nothing was done; an earlier one may still have arrived.
        this.keep(before.length === 0 ? undefined : request);
        throw error;
      }
      const isLate = (error as RestOperationError).causedBy?.xhrStatus === 'timeout';
      // It is still at it: whoever was told otherwise would begin anew, and do it twice.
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

  /** Somebody has reloaded the page, or left it, before there was an answer: they read it now, before they enter the same again. */
  private async lookBack(): Promise<void> {
    const found = await this.findOut(false).catch(() => this.giveUp());
    if (found?.Outcome) this.end(found.Outcome, this.request.inDoubt, { refused: [], leftOut: [], isEarlier: true });
  }

  /** The service will never tell. */
  private giveUp(): undefined {
    const people = this.request.inDoubt.flatMap((sent) => sent.people);
    this.keep(undefined);
    this.inDoubt = uniqBy(people, idOf);
  }

  private end(answer: BatchAnswer, inDoubt: readonly Sent[], more: Omit<ManyPeopleOutcome, 'changed'>): void {
    this.keep(undefined);
    const known = inDoubt.flatMap(({ people }) => people);
    const { changed, refused } = judged(answer, inDoubt.at(-1)!.people, known);
    this.outcome = { ...more, changed, refused: [...refused, ...more.refused] };
  }

  get canTryAgain(): boolean {
    const { way, detailsForPeople } = this.action;
    return this.outcome!.refused.length > 0 && (way.includes('people') || detailsForPeople !== undefined);
  }
  /** The same for those alone who were refused. */
  tryAgain(): void {
    const refused = this.outcome!.refused.map(({ person }) => person);
    const { detailsForPeople } = this.action;
    if (detailsForPeople) this.edit.change(detailsForPeople(this.details, refused));
    this.list.tick(this.list.selected, false);
    this.list.tick(refused);
    this.gone = [];
    this.outcome = undefined;
  }

  /** Beyond a reload, too: then the same goes under the same id. */
  private keep(request: Submission | undefined): void {
    this.request = request ?? newSubmission();
    const kept = request && { ...request, inDoubt: request.inDoubt.map(({ people }) => ({ people })) };
    tabStorage.set(keptAs(this.id, this.host), kept);
  }

  /** Nothing where the service can't be asked either, or takes too long. */
  private findOut(isLate: boolean) {
    const ask = () => this.host.account.call('ADMIN.BATCHACTION.GET_OUTCOME', { RequestID: this.request.id });
    const unknown = logAndSwallow('What has become of a change for many people is not known.');
    return (isLate ? poll(ask, { until: ({ Outcome }) => Boolean(Outcome), longest }) : ask()).catch((error) => {
      // Such a service does not know a request that it has had before, either.
      if (isMissing(error)) throw objection('vandrel.app.time.many.unsure');
      return unknown(error);
    });
  }
}

const keptAs = (id: string, { account }: ManyPeopleEnvironment) => userStorageKey(`many people ${account.caid} ${id}`);
const idOf = ({ UserID }: ManyPerson): UserId => UserID;

/** Whoever is meant now and has no result was not changed. `known`: all whom it may have been for. */
function judged({ Results = [], Success }: BatchAnswer, people: readonly ManyPerson[], known: readonly ManyPerson[]) {
  if (Results.length === 0)
    return Success ? { changed: people, refused: [] } : { changed: [], refused: people.map((person) => ({ person, why: undefined })) };
  const results = new Map(Results.map((one): [UserId, BatchResult] => [one.UserID, one]));
  const isMeant = new Set(people.map(idOf));
  const all = uniqBy(known, idOf).filter((one) => isMeant.has(one.UserID) || results.has(one.UserID));
  const [changed, others] = partition(all, ({ UserID }) => results.get(UserID)?.Success ?? false);
  return { changed, refused: others.map((person) => ({ person, why: results.get(person.UserID)?.Message })) };
}
