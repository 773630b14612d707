import type { GlobalState } from '../global-state/types';

export type DrawerTarget = 'appDrawer' | 'listPanelDrawer';

/**
 * Tells a drawer why it is about to close, before it is asked. A click on the overlay, the close
 * button and a state change close all drawers of the area (`all`). Back and Escape close only the
 * top one. For a click on the overlay, `requestedBy` is the name of the area.
 */
export interface DrawerCloseRequest {
  all: boolean;
  payload: { requestedBy: DrawerTarget | 'closeButton' | 'back' | 'escape' | 'stateChange' };
}

/**
 * The callbacks of a drawer's controller. Contexts are the same objects that the caller passed, not
 * copies.
 */
export interface DrawerLifecycle {
  id: string;
  /**
   * Called when the drawer is first shown. Without a `resume`, it is also called each time the
   * drawer becomes visible again. `saved` is the result of `pause`, or without a `pause` the
   * drawer's previous context.
   */
  init?(state: GlobalState, context: any, saved: any): unknown;
  initializeLocales?(): unknown;
  /** Called each time the drawer becomes visible, after `init` or `resume`. */
  load?(state: GlobalState, context: any): unknown;
  closeRequested?(request: DrawerCloseRequest): void;
  /**
   * Called before the drawer is covered or closed. The drawer stays if this rejects, or resolves
   * with `false` or an error. It may close the drawer itself: that call resolves at once. It may
   * start to open a drawer or to change the state, but must not wait for it.
   */
  navigateCheck?(): unknown;
  /** Called when another drawer covers this one. The result is kept for `resume` or `init`. */
  pause?(state: GlobalState, coveringContext: any, saved: any): unknown;
  resume?(state: GlobalState, context: any, saved: any): unknown;
  unload?(state: GlobalState, context: any): unknown;
}
