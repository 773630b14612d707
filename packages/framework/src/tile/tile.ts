import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { createContext, useContext, useState } from 'react';
import { flushSync } from 'react-dom';
import { useController } from '../controller/controller';
import { IllegalArgumentError, logAndSwallow, UserCancellationError } from '../errors/errors';
import { type ChangeNames, onChanges } from '../eventing/eventing';
import type { ClientSelectionItem } from '../global-state/types';
import type { Place } from '../place/place';
import type { Remover } from '../remover/remover';

/** How a tile takes part in the page that it stands on, which decides when it shows and loads. */
export interface DashboardTileLifecycle {
  id: string;
  canDisplay?(): boolean | PromiseLike<boolean>;
  load(): unknown;
  /** Nobody asks for it here: for another company a page has new tiles, which `load`. */
  reload?(): unknown;
  unload?(): unknown;
}

/** What a page offers to the tiles on it. */
export interface CustomDashboard {
  /** The dashboard that users arrange for themselves. */
  readonly isCustomDashboard: boolean;
  attachTileController(card: object, lifecycle: DashboardTileLifecycle): Remover;
}

/** The person that a dashboard is about, when it shows one only. */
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

/** Set by a page around its tiles. */
export const CustomDashboardContext = createContext<CustomDashboard | undefined>(undefined);

/** The dashboard around a card, if there is one: cards stand on other pages, too. */
export const useCustomDashboard = (): CustomDashboard | undefined => useContext(CustomDashboardContext);

export interface TileOptions<T> {
  /** What it shows of a company. Where that is `undefined`, there is no tile. */
  load(company: ClientSelectionItem): T | undefined | PromiseLike<T | undefined>;
  /**
   * Whether something waits in it. Until something does, there is no tile; once there was one, it stays, and says that all is done.
   * Without this, whatever is loaded is shown.
   */
  waits?(value: T): boolean;
  /** What the manifest cannot know beforehand. */
  canDisplay?(company: ClientSelectionItem): boolean | PromiseLike<boolean>;
  /** The changes after which it loads anew, as the rows of services `tells` them. */
  follows?: ChangeNames;
  /** Subscribes to whatever else changes what it shows; what this returns ends that. */
  onChange?(changed: () => void): unknown;
}

/**
 * What a tile shows, and nothing before it is there. Waiting, a failure with another try, answers that come late and another
 * company are seen to:
 *
 *     const birthdays = useTile({ load: ({ caid }) => inject(PeopleService).birthdays(caid) });
 *     return birthdays && <QelCard header={text('people.birthdays')}>…</QelCard>;
 */
export function useTile<T>(options: TileOptions<T>): T | undefined {
  const dashboard = useCustomDashboard();
  if (!dashboard) throw new IllegalArgumentError('A tile stands in a `TileHost`.');
  const [shown, setShown] = useState<T>();
  // Whoever waits for it goes on with a tile that is in the page.
  const show = (value: T) => flushSync(() => setShown(() => value));
  useController(() => new TileController(options, dashboard, show));
  return shown;
}

class TileController<T> {
  private readonly answers = latestCallGuard();
  private newest: Promise<T | typeof OVERTAKEN> | undefined;
  private hasWaited = false;

  constructor(
    private readonly options: TileOptions<T>,
    private readonly dashboard: CustomDashboard,
    private readonly show: (value: T) => void,
  ) {}

  connect({ id, company }: Place) {
    const { canDisplay, follows, onChange } = this.options;
    const load = () => this.load(company);
    const changed = () => void load().catch(logAndSwallow('The tile shows what it did before.'));
    return [
      this.dashboard.attachTileController(this, { id, canDisplay: () => !company || !canDisplay || canDisplay(company), load }),
      follows && onChanges(follows, changed),
      onChange?.(changed),
      this.answers.end,
    ];
  }

  private async load(company: ClientSelectionItem | undefined) {
    this.newest = this.answers.take(this.ask(company));
    let answer: typeof this.newest;
    let value: T | typeof OVERTAKEN;
    // Something may change while the first answer is under way: the tile is there when the last one is.
    do {
      answer = this.newest;
      value = await answer;
    } while (answer !== this.newest);
    if (value !== OVERTAKEN) this.show(value);
  }

  private async ask(company: ClientSelectionItem | undefined): Promise<T> {
    const { load, waits } = this.options;
    const value = company && (await load(company));
    if (value !== undefined) this.hasWaited ||= !waits || waits(value);
    if (value === undefined || !this.hasWaited) throw new UserCancellationError('The tile has nothing to show.');
    return value;
  }
}
