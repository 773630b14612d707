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

/** The requests since the last `start`. */
interface Session<T> {
  askedAt: number;
  lastLoaded?: { value: T; at: number };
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
  readonly load = new Load((...args: A) => this.request(args));
  private session: Session<T> = { askedAt: 0 };
  /** True if the next request doesn't follow a user action. */
  private isAutomatic = false;

  constructor(
    private readonly ask: (...args: A) => PromiseLike<T> | T,
    /** How often the data is refreshed, in milliseconds. */
    private readonly refreshAfter: number,
    private readonly options: LoadOptions = {},
  ) {}

  start(...args: A): Remover {
    this.session = { askedAt: 0 };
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
    this.isAutomatic = true;
    return this.load.reload();
  };

  private readonly refresh = () => {
    // This also happens after an error, because a screen on a wall has no user who could retry.
    const isDue = Date.now() - this.session.askedAt >= this.refreshAfter;
    if (this.load.state !== 'loading' && isDue) void this.renew();
  };

  private async request(args: A): Promise<T> {
    const { session, isAutomatic } = this;
    this.isAutomatic = false;
    session.askedAt = Date.now();
    try {
      const value = await this.ask(...args);
      session.lastLoaded = { value, at: Date.now() };
      return value;
    } catch (error) {
      // After a failed refresh, older data is more useful than an error message. The error is only
      // shown if the user has requested the refresh, has lost access to the data, or if the data is
      // too old.
      const { lastLoaded } = session;
      const hasLostAccess = refusalReasonOf(error) === 'notAllowed';
      if (!isAutomatic || !lastLoaded || hasLostAccess) throw error;
      const isTooOld = Date.now() - lastLoaded.at > 5 * this.refreshAfter;
      if (isTooOld) throw error;
      Tracker.errors.log(error);
      return lastLoaded.value;
    }
  }
}
