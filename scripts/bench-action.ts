import type { Page } from 'playwright-core';

/** A signed-in page of the portal. */
export interface BenchVisit {
  page: Page;
  /**
   * Opens an application from the navigation, and waits for its heading. By default, the heading is
   * the application's name.
   */
  open(application: string, heading?: string | RegExp): Promise<void>;
}

/**
 * An action that users do often, so it must not block the page for long. Each area lists its actions
 * in `bench.ts`, and `npm run bench` measures them.
 */
export interface BenchAction {
  name: string;
  /** "admin" by default. */
  username?: string;
  /** Brings the page into the state in which the action begins. Not measured. */
  prepare(visit: BenchVisit): Promise<unknown>;
  /** The action itself. It ends when the user can continue. */
  act(visit: BenchVisit): Promise<unknown>;
  /**
   * The longest time that the page may work, as a multiple of some work that is always the same.
   * Both are measured in the same run, so that the speed of the machine doesn't matter.
   */
  maxRelativeCost: number;
}

/** Returns a function that creates actions for the same user. They share `usualPreparation`. */
export const benchActionFactory =
  (username: string, usualPreparation: BenchAction['prepare']) =>
  (
    name: string,
    maxRelativeCost: number,
    act: BenchAction['act'],
    prepare = usualPreparation,
  ): BenchAction => ({ name, username, prepare, act, maxRelativeCost });
