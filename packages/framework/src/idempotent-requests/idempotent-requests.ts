import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isEqual, memoize } from 'es-toolkit';
import { observable } from 'mobx';
import { isRefusal } from '../errors/errors';
import { observed } from '../observed/observed';
import { poll } from '../poll/poll';
import { Tracker } from '../tracking/tracking';

/**
 * - sending: it is on its way.
 * - findingOut: its answer was lost, and the service is being asked what has become of it.
 * - unknown: the service could not be reached for that either. It may have arrived.
 * - notArrived: the service knows nothing of it.
 */
export type RequestPhase = 'sending' | 'findingOut' | 'unknown' | 'notArrived';
/** It may be there, or arrive: until that is known, there must not be a second one. */
export const mayHaveArrived = (phase: RequestPhase | undefined): boolean => phase !== undefined && phase !== 'notArrived';
/** It is being seen to: nobody has to do anything. */
export const isUnderWay = (phase: RequestPhase | undefined) => phase === 'sending' || phase === 'findingOut';

export interface IdempotentRequestsOptions<Key, Order, Standing> {
  /** Of what an order is about: there is one order at a time for each. */
  nameOf(key: Key): string;
  /**
   * The same order goes under the same id, in case the first one arrives after all. Resolves with how things stand then; where a colleague
   * has been quicker, it looks first, and sends nothing.
   */
  send(key: Key, order: Order, id: string): PromiseLike<Standing>;
  /** How things stand. */
  find(key: Key): PromiseLike<Standing>;
  /** Whether that is the order's doing. */
  hasArrived(standing: Standing, order: Order): boolean;
  /** Told of each answer, and whether an order of this page has arrived with it. */
  onStanding(key: Key, standing: Standing, hasArrived: boolean): void;
}

/**
 * Sends what must not be done twice, such as a payment: once, whatever is pressed and whatever gets lost on the way. Keep it in a
 * service, which lives as long as the page: whoever leaves a screen and comes back finds what was sent where it is.
 *
 *     readonly payments = new IdempotentRequests({ nameOf: ({ caid }: Company) => caid, send, find, hasArrived, onStanding });
 */
export class IdempotentRequests<Key, Order, Standing> {
  /** By name, until the service has accepted or refused them. */
  private readonly attempts = observable.map<string, { phase: RequestPhase; order: Order; id: string }>([], { deep: false });
  /** By name, too, so that a question about one does not drop the answer about another. */
  private readonly questionsOf = memoize((_name: string) => latestCallGuard());

  constructor(private readonly options: IdempotentRequestsOptions<Key, Order, Standing>) {
    observed(this);
  }

  phaseOf(key: Key): RequestPhase | undefined {
    return this.attempts.get(this.options.nameOf(key))?.phase;
  }

  /** Rejects when the service refuses it: then nothing has happened. */
  async send(key: Key, order: Order): Promise<void> {
    const name = this.options.nameOf(key);
    const former = this.attempts.get(name);
    if (mayHaveArrived(former?.phase)) return;
    const id = former && isEqual(former.order, order) ? former.id : Tracker.generateUUID();
    this.attempts.set(name, { phase: 'sending', order, id });
    // An answer to an earlier question cannot know of this order.
    this.questionsOf(name).end();
    try {
      this.settle(key, await this.options.send(key, order, id));
    } catch (error) {
      if (isRefusal(error)) {
        this.forget(name);
        throw error;
      }
      Tracker.errors.log(error);
      this.enter(name, 'findingOut');
      // The page shows that it is unknown.
      await this.findOut(key).catch(Tracker.errors.log);
    }
  }

  /** Asks the service how things stand. Not while an order is being sent: that brings the answer itself. */
  async findOut(key: Key): Promise<void> {
    const name = this.options.nameOf(key);
    if (this.phaseOf(key) === 'sending') return;
    this.enter(name, 'findingOut');
    try {
      const standing = await this.questionsOf(name).take(this.options.find(key));
      if (standing !== OVERTAKEN) this.settle(key, standing);
    } catch (error) {
      this.enter(name, 'unknown');
      throw error;
    }
  }

  private enter(name: string, phase: RequestPhase) {
    const attempt = this.attempts.get(name);
    if (attempt) this.attempts.set(name, { ...attempt, phase });
  }
  private forget(name: string) {
    this.attempts.delete(name);
  }

  private settle(key: Key, standing: Standing) {
    const name = this.options.nameOf(key);
    const attempt = this.attempts.get(name);
    const hasArrived = attempt !== undefined && this.options.hasArrived(standing, attempt.order);
    if (attempt && !hasArrived) this.enter(name, 'notArrived');
    else this.forget(name);
    this.options.onStanding(key, standing, hasArrived);
  }
}

/**
 * Whether it is there. What somebody else can decide, too, is `untold` where nobody tells what was decided; where that was something else, it is
 * the error to show: `status === 'DENIED' ? objection('requests.overtaken') : status === 'APPROVED'`.
 */
export type ArrivalStatus = boolean | 'untold' | Error;

/** The line that has cost an answer may stay away for some seconds: whoever then presses again would read that somebody else was first. */
const patiently = { until: () => true, longest: 5000 };

/**
 * One record that somebody enters, or one decision, which must not be there twice: where an answer is lost, the service is asked whether it
 * has arrived. Keep it for as long as the same may be sent again: a new one at each press would show a refusal of what has arrived before.
 *
 *     private readonly request = new IdempotentRequest();
 *     await this.request.send(
 *       () => account.call(ADD, entry),
 *       async () => (await account.call(GET, dates)).value.some(isIt),
 *     );
 *
 * `new IdempotentRequest(true)` is for what colleagues may do, too, and services need not refuse the second one: it looks before it sends.
 */
export class IdempotentRequest {
  /** It may have arrived: so far nobody could tell. */
  isInDoubt = false;
  /** The same at each try until it is there, for services that know it again. */
  requestId: string = Tracker.generateUUID();

  constructor(private readonly isShared = false) {}

  /** Rejects when it isn't there, as far as is known. After a refusal nobody is asked, unless it may have been there before. */
  async send(send: () => Promise<unknown>, find: () => Promise<ArrivalStatus>): Promise<void> {
    const before = this.isShared || this.isInDoubt ? await find() : undefined;
    let now = before;
    if (!before || before === 'untold') {
      try {
        await send();
      } catch (error) {
        const isLost = !isRefusal(error);
        this.isInDoubt ||= isLost;
        now = isLost || before !== undefined ? await poll(find, patiently).catch(() => false) : false;
        // What was settled just now was hardly settled by somebody else.
        if (!now || (now === 'untold' && (before === 'untold' || !isLost))) throw error;
      }
    }
    if (now instanceof Error) throw now;
    this.isInDoubt = false;
    this.requestId = Tracker.generateUUID();
  }
}
