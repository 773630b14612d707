import type { Page } from 'playwright-core';

/** A signed-in page of the portal. */
export interface Visit {
  page: Page;
  /** Opens an application by the navigation, and waits for its heading. Left out, that is its name. */
  open(application: string, heading?: string | RegExp): Promise<void>;
}

/** Something people do often, so that it must not keep the page busy for long. `npm run bench` finds an area's in its `bench.ts`. */
export interface Action {
  name: string;
  /** Left out, "admin". */
  username?: string;
  /** Goes back to where it begins. Not measured. */
  prepare(visit: Visit): Promise<unknown>;
  /** Ends when people can go on. */
  act(visit: Visit): Promise<unknown>;
  /** How much work it may be, against a fixed piece that is measured in the same run. `npm run bench` shows both, and milliseconds. */
  atMost: number;
}

/** For actions of one user, which begin at the same place unless one says otherwise. */
export const actionsOf =
  (username: string, usualPlace: Action['prepare']) =>
  (name: string, atMost: number, act: Action['act'], prepare = usualPlace): Action => ({ name, username, prepare, act, atMost });
