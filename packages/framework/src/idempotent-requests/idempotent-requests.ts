import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isEqual, memoize } from 'es-toolkit';
import { observable } from 'mobx';
import { isRefusal } from '../errors/errors';
import { observed } from '../observed/observed';
import { poll } from '../poll/poll';
import { Tracker } from '../tracking/tracking';

/**
 * The state of a request:
 *
 * - sending: the request is sent, and there is no response yet.
 * - findingOut: the response was lost. The service is asked whether the request has arrived.
 * - unknown: the service didn't answer that question either. The request may have arrived.
 * - notArrived: the service has not received the request.
 */
export type RequestPhase = 'sending' | 'findingOut' | 'unknown' | 'notArrived';
/**
 * Returns whether the request has arrived or may still arrive. Until that is known, a second one
 * must not be sent.
 */
export const mayHaveArrived = (phase: RequestPhase | undefined): boolean =>
  phase !== undefined && phase !== 'notArrived';
/**
 * Returns whether the request is being sent or checked. The user doesn't have to do anything then.
 */
export const isUnderWay = (phase: RequestPhase | undefined) =>
  phase === 'sending' || phase === 'findingOut';

export interface IdempotentRequestsOptions<Key, Order, Standing> {
  /**
   * Returns the name of what an order is about. There is only one order at a time for each name.
   */
  nameOf(key: Key): string;
  /**
   * Called before an order is sent that a colleague may already have done. Resolves with the current
   * state if it is done, and with undefined if the order has to be sent. If this rejects, nothing is
   * sent.
   */
  findDone?(key: Key, order: Order, id: string): PromiseLike<Standing | undefined>;
  /**
   * Sends the order, and resolves with the new state. If the same order is sent again, it has the
   * same `id`, in case the first one still arrives.
   */
  send(key: Key, order: Order, id: string): PromiseLike<Standing>;
  /** Loads the current state from the service. */
  find(key: Key): PromiseLike<Standing>;
  /** Returns whether the state shows that the order has arrived. */
  hasArrived(standing: Standing, order: Order): boolean;
  /** Called after each response, with the state and whether an order from this page has arrived. */
  onStanding(key: Key, standing: Standing, hasArrived: boolean): void;
}

/**
 * Sends requests that must not be processed twice, such as payments. Each is processed only once,
 * however often the user presses the button, and even if a response is lost. Keep it in a service,
 * which exists as long as the page. If the user leaves the screen and comes back, the state of the
 * request is still known.
 *
 *     readonly payments = new IdempotentRequests({ nameOf: ({ caid }: Company) => caid, send, find, hasArrived, onStanding });
 */
export class IdempotentRequests<Key, Order, Standing> {
  /** The orders by name, until the service has accepted or refused them. */
  private readonly attempts = observable.map<
    string,
    { phase: RequestPhase; order: Order; id: string }
  >([], { deep: false });
  /** Separate by name, so that checking one order doesn't cancel the check of another. */
  private readonly questionsOf = memoize((_name: string) => latestCallGuard());

  constructor(private readonly options: IdempotentRequestsOptions<Key, Order, Standing>) {
    observed(this);
  }

  phaseOf(key: Key): RequestPhase | undefined {
    return this.attempts.get(this.options.nameOf(key))?.phase;
  }

  /**
   * Rejects if the service refuses the order, or if `findDone` rejects. Nothing has changed then.
   */
  async send(key: Key, order: Order): Promise<void> {
    const name = this.options.nameOf(key);
    const former = this.attempts.get(name);
    if (mayHaveArrived(former?.phase)) return;
    const id = former && isEqual(former.order, order) ? former.id : Tracker.generateUUID();
    this.attempts.set(name, { phase: 'sending', order, id });
    // The response to an earlier check can't include this order, so it is ignored.
    this.questionsOf(name).end();
    let done: Standing | undefined;
    try {
      done = await this.options.findDone?.(key, order, id);
    } catch (error) {
      if (former) this.attempts.set(name, former);
      else this.forget(name);
      throw error;
    }
    try {
      this.settle(key, done ?? (await this.options.send(key, order, id)));
    } catch (error) {
      if (isRefusal(error)) {
        this.forget(name);
        throw error;
      }
      Tracker.errors.log(error);
      this.setPhase(name, 'findingOut');
      // If this check fails, too, the page shows that the result is unknown.
      await this.findOut(key).catch(Tracker.errors.log);
    }
  }

  /**
   * Loads the current state from the service. Does nothing while an order is being sent, because
   * its response contains the state.
   */
  async findOut(key: Key): Promise<void> {
    const name = this.options.nameOf(key);
    if (this.phaseOf(key) === 'sending') return;
    this.setPhase(name, 'findingOut');
    try {
      const standing = await this.questionsOf(name).take(this.options.find(key));
      if (standing !== OVERTAKEN) this.settle(key, standing);
    } catch (error) {
      this.setPhase(name, 'unknown');
      throw error;
    }
  }

  private setPhase(name: string, phase: RequestPhase) {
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
    if (attempt && !hasArrived) this.setPhase(name, 'notArrived');
    else this.forget(name);
    this.options.onStanding(key, standing, hasArrived);
  }
}

/**
 * Whether the record or decision has arrived. If colleagues can decide as well, there are two more
 * cases. `untold` means that it was decided, but the service doesn't say how. An error means that a
 * colleague has decided otherwise, and is shown to the user: `status === 'DENIED' ?
 * objection('requests.overtaken') : status === 'APPROVED'`.
 */
export type ArrivalStatus = boolean | 'untold' | Error;

/**
 * The connection may be lost for some more seconds, so the check is repeated for up to 5 seconds.
 * Otherwise the user would send again, and would read that somebody else was faster.
 */
const repeatedCheck = { until: () => true, maxDuration: 5000 };

/**
 * Sends one new record or decision that must not be stored twice. If the response is lost, the
 * service is asked whether it has arrived. Keep the same object as long as the request may be
 * repeated. A new one for each attempt would show a refusal if an earlier attempt has arrived.
 *
 *     private readonly request = new IdempotentRequest();
 *     await this.request.send(
 *       () => account.call(ADD, entry),
 *       async () => (await account.call(GET, dates)).value.some(isIt),
 *     );
 *
 * Use `new IdempotentRequest({ isShared: true })` for what colleagues can do as well, if the service may accept
 * it twice. It then checks before it sends.
 */
export class IdempotentRequest {
  /** True while it is unknown whether the request has arrived. */
  isInDoubt = false;
  /**
   * The same id for each attempt until the request has arrived, so that services can recognise a
   * repetition.
   */
  requestId: string = Tracker.generateUUID();

  private readonly isShared: boolean;

  /** `isShared` is for requests that colleagues can make as well. It is checked first then. */
  constructor({ isShared = false } = {}) {
    this.isShared = isShared;
  }

  /**
   * Sends the request. Rejects if it hasn't arrived, as far as is known. After a refusal `find`
   * isn't called, unless an earlier attempt may have arrived.
   */
  async send(send: () => Promise<unknown>, find: () => Promise<ArrivalStatus>): Promise<void> {
    const before = this.isShared || this.isInDoubt ? await find() : undefined;
    const mustSend = !before || before === 'untold';
    const status = mustSend ? await this.attempt(send, find, before) : before;
    if (status instanceof Error) throw status;
    this.isInDoubt = false;
    this.requestId = Tracker.generateUUID();
  }

  /**
   * Sends the request once. If that fails, this finds out whether it has arrived, and rejects if it
   * hasn't. `before` is what was found before sending. Undefined if it wasn't checked.
   */
  private async attempt(
    send: () => Promise<unknown>,
    find: () => Promise<ArrivalStatus>,
    before: ArrivalStatus | undefined,
  ): Promise<ArrivalStatus> {
    try {
      await send();
      return true;
    } catch (error) {
      const isLost = !isRefusal(error);
      this.isInDoubt ||= isLost;
      const mayHaveArrived = isLost || before !== undefined;
      const status =
        mayHaveArrived && (await poll(find, repeatedCheck).catch(() => false as const));
      // A decision that is found right after our own request was most likely ours, not a
      // colleague's.
      const isOurs = status !== 'untold' || (isLost && before !== 'untold');
      if (!status || !isOurs) throw error;
      return status;
    }
  }
}
