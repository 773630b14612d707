import type { Page } from 'playwright-core';

/** A signed-in page of the portal. */
export interface BenchVisit {
  page: Page;
  /**
   * Opens an application by the navigation, and waits for its heading. Left out, that is its name.
   */
  open(application: string, heading?: string | RegExp): Promise<void>;
}

/**
 * Something people do often, so that it must not keep the page busy for long. `npm run bench` finds
 * an area's in its `bench.ts`.
 */
export interface BenchAction {
  name: string;
  /** Left out, "admin". */
  username?: string;
  /** Goes back to where it begins. Not measured. */
  prepare(visit: BenchVisit): Promise<unknown>;
  /** Ends when people can go on. */
  act(visit: BenchVisit): Promise<unknown>;
  /**
   * How much work it may be, against a fixed piece that is measured in the same run. `npm run
   * bench` shows both, and milliseconds.
   */
  maxRelativeCost: number;
}

/** For actions of one user, which begin at the same place unless one says otherwise. */
export const benchActionFactory =
  (username: string, usualPlace: BenchAction['prepare']) =>
  (name: string, atMost: number, act: BenchAction['act'], prepare = usualPlace): BenchAction => ({
    name,
    username,
    prepare,
    act,
    maxRelativeCost: atMost,
  });
