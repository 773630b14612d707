import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { createContext, useContext, useState } from 'react';
import { flushSync } from 'react-dom';
import { useController } from '../controller/controller';
import { IllegalArgumentError, logAndSwallow, UserCancellationError } from '../errors/errors';
import { type ChangeNames, onChanges } from '../eventing/eventing';
import type { ClientSelectionItem } from '../global-state/types';
import type { Place } from '../place/place';
import type { Remover } from '../remover/remover';

/**
 * The functions that a page calls on a tile. The page decides when the tile is shown and loaded.
 */
export interface DashboardTileLifecycle {
  id: string;
  canDisplay?(): boolean | PromiseLike<boolean>;
  load(): unknown;
  /**
   * Never called by the portal's own pages. For another company, they create new tiles and call
   * `load`.
   */
  reload?(): unknown;
  unload?(): unknown;
}

/** The functions of a page for its tiles. */
export interface CustomDashboard {
  /** True for a dashboard that users can arrange. */
  readonly isCustomDashboard: boolean;
  attachTileController(card: object, lifecycle: DashboardTileLifecycle): Remover;
}

/** The person that the whole dashboard is about. Most dashboards aren't about a single person. */
export interface TilePerson {
  ssoCaid: string;
  clientId: string;
  workerId: string;
  weid: string;
  workerPk: string;
  ssoGuid: string;
  workerPromise: Promise<any>;
}

export interface TileProps {
  tileId: string;
  visible: boolean;
  worker?: TilePerson;
}

export const CustomDashboardContext = createContext<CustomDashboard | undefined>(undefined);

/** Returns the dashboard around a card, or undefined if the card is on another page. */
export const useCustomDashboard = (): CustomDashboard | undefined =>
  useContext(CustomDashboardContext);

export interface TileOptions<T> {
  /** Loads the content for a company. If it returns `undefined`, the tile isn't shown. */
  load(company: ClientSelectionItem): T | undefined | PromiseLike<T | undefined>;
  /**
   * Returns whether the tile has something for the user to do. The tile only appears when it has.
   * After that it stays, and says that everything is done. By default, the tile always appears with
   * its content.
   */
  hasTasks?(value: T): boolean;
  /** Returns whether the tile can be shown, for conditions that its manifest can't express. */
  canDisplay?(company: ClientSelectionItem): boolean | PromiseLike<boolean>;
  /** The changes after which the tile loads again. Service calls report them with `tells`. */
  follows?: ChangeNames;
  /**
   * Subscribes to other changes after which the tile has to load again. Returns what ends the
   * subscription.
   */
  onChange?(reload: () => void): unknown;
}

/**
 * Loads the data of a tile, and returns undefined until it is there. It also shows the loading
 * state, and an error with a button to retry. It ignores late responses, and loads again for
 * another company:
 *
 *     const birthdays = useTile({ load: ({ caid }) => inject(PeopleService).birthdays(caid) });
 *     return birthdays && <QelCard header={text('people.birthdays')}>…</QelCard>;
 */
export function useTile<T>(options: TileOptions<T>): T | undefined {
  const dashboard = useCustomDashboard();
  if (!dashboard) throw new IllegalArgumentError('A tile has to be inside a `DashboardTiles`.');
  const [shown, setShown] = useState<T>();
  // The tile has to be on the page before the code that waits for it continues.
  const show = (value: T) => flushSync(() => setShown(() => value));
  useController(() => new TileController(options, dashboard, show));
  return shown;
}

class TileController<T> {
  private readonly answers = latestCallGuard();
  private latestRequest: Promise<T | typeof OVERTAKEN> | undefined;
  private hadTasks = false;

  constructor(
    private readonly options: TileOptions<T>,
    private readonly dashboard: CustomDashboard,
    private readonly show: (value: T) => void,
  ) {}

  connect({ id, company }: Place) {
    const { canDisplay, follows, onChange } = this.options;
    const load = () => this.load(company);
    const reload = () => void load().catch(logAndSwallow('The tile shows what it did before.'));
    return [
      this.dashboard.attachTileController(this, {
        id,
        canDisplay: () => !company || !canDisplay || canDisplay(company),
        load,
      }),
      follows && onChanges(follows, reload),
      onChange?.(reload),
      this.answers.end,
    ];
  }

  private async load(company: ClientSelectionItem | undefined) {
    this.latestRequest = this.answers.take(this.ask(company));
    let answer: typeof this.latestRequest;
    let value: T | typeof OVERTAKEN;
    // A change can start another request before the first response arrives. The tile is shown after
    // the last response.
    do {
      answer = this.latestRequest;
      value = await answer;
    } while (answer !== this.latestRequest);
    if (value !== OVERTAKEN) this.show(value);
  }

  private async ask(company: ClientSelectionItem | undefined): Promise<T> {
    const { load, hasTasks } = this.options;
    const value = company && (await load(company));
    if (value !== undefined) this.hadTasks ||= !hasTasks || hasTasks(value);
    if (value === undefined || !this.hadTasks)
      throw new UserCancellationError('The tile has nothing to show.');
    return value;
  }
}
