import { createContext, useContext } from 'react';
import type { Remover } from '../remover/remover';

/** How a tile that manages itself takes part in the dashboard. */
export interface DashboardTileLifecycle {
  id: string;
  /** Says which tile it is that could not be loaded: a translation key or a ready text. */
  title?: string;
  canDisplay?(): boolean | PromiseLike<boolean>;
  load(): unknown;
  /** After a change of company; without it the tile is loaded again. */
  reload?(): unknown;
  unload?(): unknown;
}

/** What a dashboard offers to the tiles in it. */
export interface CustomDashboard {
  /** The dashboard that users arrange for themselves. */
  readonly isCustomDashboard: boolean;
  /** From then on the dashboard decides when the tile shows and loads. */
  attachTileController(card: object, lifecycle: DashboardTileLifecycle): Remover;
}

/** The person that a dashboard is about, when it shows one only. */
export interface TileWorker {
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
  worker?: TileWorker;
}

/** Set by a dashboard around its tiles. */
export const CustomDashboardContext = createContext<CustomDashboard | undefined>(undefined);

/** The dashboard around a card, if there is one: cards stand on other pages, too. */
export const useCustomDashboard = (): CustomDashboard | undefined => useContext(CustomDashboardContext);
