import { refusalReasonOf } from '../errors/errors';
import { onChanges } from '../eventing/eventing';
import { Load, type LoadOptions } from '../load/load';
import { type Remover, remover } from '../remover/remover';
import { Tracker } from '../tracking/tracking';

/**
 * Calls `look` every `every` milliseconds while the page is visible, and when the user returns to
 * it.
 */
export function repeatWhileVisible(look: () => void, every: number): Remover {
  const lookIfSeen = () => document.hidden || look();
  const ticking = setInterval(lookIfSeen, every);
  document.addEventListener('visibilitychange', lookIfSeen);
  return remover(() => {
    clearInterval(ticking);
    document.removeEventListener('visibilitychange', lookIfSeen);
  });
}

interface Turn<T> {
  askedAt: number;
  last?: { value: T; at: number };
}

/**
 * Loads data for a screen, and refreshes it while the screen is visible:
 *
 *     readonly board = new RefreshingLoad((company: Company) => this.ask(company), 60_000);
 *     connect({ company }: Place) { return this.board.start(company); }
 *
 *     <QelLoad load={whoIsIn.board.load}>…</QelLoad>
 */
export class RefreshingLoad<T, A extends unknown[] = []> {
  readonly load = new Load((...args: A) => this.look(args));
  private turn: Turn<T> = { askedAt: 0 };
  private isUnasked = false;

  constructor(
    private readonly ask: (...args: A) => PromiseLike<T> | T,
    /** How often the data is refreshed, in milliseconds. */
    private readonly refreshAfter: number,
    private readonly options: LoadOptions = {},
  ) {}

  start(...args: A): Remover {
    this.turn = { askedAt: 0 };
    const { follows = [] } = this.options;
    const ends = [
      this.load.start(...args),
      repeatWhileVisible(this.refresh, this.refreshAfter / 4),
      onChanges(follows, this.renew),
    ];
    return remover(() => {
      for (const end of ends) end();
    });
  }

  /**
   * Refreshes the data without a user action. If this fails, the earlier data is still shown for a
   * while.
   */
  readonly renew = (): Promise<void> => {
    this.isUnasked = true;
    return this.load.again();
  };

  private readonly refresh = () => {
    // This also happens after an error, because a screen on a wall has no user who could retry.
    if (this.load.state !== 'loading' && Date.now() - this.turn.askedAt >= this.refreshAfter)
      void this.renew();
  };

  private async look(args: A): Promise<T> {
    const { turn, isUnasked } = this;
    this.isUnasked = false;
    turn.askedAt = Date.now();
    try {
      const value = await this.ask(...args);
      turn.last = { value, at: Date.now() };
      return value;
    } catch (error) {
      // After a failed refresh, older data is more useful than an error message. The error is only
      // shown if the user has requested the refresh, has lost access to the data, or if the data is
      // too old.
      const { last } = turn;
      if (
        !isUnasked ||
        !last ||
        refusalReasonOf(error) === 'notAllowed' ||
        Date.now() - last.at > 5 * this.refreshAfter
      )
        throw error;
      Tracker.errors.log(error);
      return last.value;
    }
  }
}
