import type { GlobalState } from '../global-state/types';

export type DrawerTarget = 'appDrawer' | 'listPanelDrawer';

/**
 * Why a drawer is about to close, told to it before it is asked. A press on the overlay (`requestedBy`: the target's own
 * name), the close button and a change of state close the whole stack (`all`); back and Escape the top drawer.
 */
export interface DrawerCloseRequest {
  all: boolean;
  payload: { requestedBy: DrawerTarget | 'closeButton' | 'back' | 'escape' | 'stateChange' };
}

/** How a drawer's controller takes part in its life. Contexts are the very objects that the opener handed over. */
export interface DrawerLifecycle {
  id: string;
  /**
   * At the first showing, and at each later one unless there is a `resume`. `saved` is what `pause` resolved with; a drawer
   * without `pause` finds its own former context there.
   */
  init?(state: GlobalState, context: any, saved: any): unknown;
  initializeLocales?(): unknown;
  /** At every showing, after `init` or `resume`. */
  load?(state: GlobalState, context: any): unknown;
  closeRequested?(request: DrawerCloseRequest): void;
  /**
   * Before the drawer is covered or closed, whoever asked for it. It stays on a rejection, on `false` and on an error that
   * this resolves with. A close asked for in here settles at once; an opener or a change of state
   * may be started, but not waited for.
   */
  navigateCheck?(): unknown;
  /** Another drawer comes over this one, which stays as it is. What this resolves with is kept for the return. */
  pause?(state: GlobalState, coveringContext: any, saved: any): unknown;
  resume?(state: GlobalState, context: any, saved: any): unknown;
  unload?(state: GlobalState, context: any): unknown;
}
