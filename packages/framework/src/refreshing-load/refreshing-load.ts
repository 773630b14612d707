import { refusalReasonOf } from '../errors/errors';
import { onChanges } from '../eventing/eventing';
import { Load, type LoadOptions } from '../load/load';
import { type Remover, remover } from '../remover/remover';
import { Tracker } from '../tracking/tracking';

/** Has something looked at that may have grown old: every so many milliseconds for as long as the page is in sight, and when it comes back. */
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
 * What a screen loads, and keeps up to date for as long as somebody looks at it:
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
    /** In milliseconds. */
    private readonly refreshAfter: number,
    private readonly options: LoadOptions = {},
  ) {}

  start(...args: A): Remover {
    this.turn = { askedAt: 0 };
    const { follows = [] } = this.options;
    const ends = [this.load.start(...args), repeatWhileVisible(this.refresh, this.refreshAfter / 4), onChanges(follows, this.renew)];
    return remover(() => {
      for (const end of ends) end();
    });
  }

  /** Something has changed that it shows. Nobody has asked for it: where it fails, what was there says enough for a while. */
  readonly renew = (): Promise<void> => {
    this.isUnasked = true;
    return this.load.again();
  };

  private readonly refresh = () => {
    // After a failure, too: a screen on a wall has nobody who tries again.
    if (this.load.state !== 'loading' && Date.now() - this.turn.askedAt >= this.refreshAfter) void this.renew();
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
      // What came a while ago still says more than that it could not be had again. Whoever has asked for it is told, and so is
      // whoever may not see it any more.
      const { last } = turn;
      if (!isUnasked || !last || refusalReasonOf(error) === 'notAllowed' || Date.now() - last.at > 5 * this.refreshAfter) throw error;
      Tracker.errors.log(error);
      return last.value;
    }
  }
}
