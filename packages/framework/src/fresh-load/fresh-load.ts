import { Load } from '../load/load';
import { type Remover, remover } from '../remover/remover';
import { Tracker } from '../tracking/tracking';

interface Turn<T> {
  askedAt: number;
  last?: { value: T; at: number };
}

/**
 * What a screen loads, and keeps up to date for as long as somebody looks at it:
 *
 *     readonly board = new FreshLoad((company: Company) => this.ask(company), 60_000);
 *     connect({ company }: Place) { return this.board.start(company); }
 *
 *     <QelLoad load={whoIsIn.board.load}>…</QelLoad>
 */
export class FreshLoad<T, A extends unknown[] = []> {
  readonly load: Load<T, A>;
  private turn: Turn<T> = { askedAt: 0 };
  private isUnasked = false;

  constructor(
    private readonly ask: (...args: A) => PromiseLike<T> | T,
    /** In milliseconds. */
    private readonly refreshAfter: number,
  ) {
    this.load = new Load((...args: A) => this.look(args));
  }

  start(...args: A): Remover[] {
    this.turn = { askedAt: 0 };
    void this.load.run(...args);
    const ticking = setInterval(this.refresh, this.refreshAfter / 4);
    document.addEventListener('visibilitychange', this.refresh);
    return [
      remover(this.load.end),
      remover(() => {
        clearInterval(ticking);
        document.removeEventListener('visibilitychange', this.refresh);
      }),
    ];
  }

  private readonly refresh = () => {
    // After a failure, too: a screen on a wall has nobody who tries again.
    if (document.hidden || this.load.state === 'loading' || Date.now() - this.turn.askedAt < this.refreshAfter) return;
    this.isUnasked = true;
    void this.load.again();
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
      // What came a while ago still says more than that it could not be had again. Whoever has asked for it is told.
      const { last } = turn;
      if (!isUnasked || !last || Date.now() - last.at > 5 * this.refreshAfter) throw error;
      Tracker.errors.log(error);
      return last.value;
    }
  }
}
