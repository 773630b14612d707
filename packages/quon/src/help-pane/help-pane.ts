import { logAndSwallow } from '@vandrel/framework/errors';
import { createContext, useContext } from 'react';
import { quon } from '../quon/quon';

/** Shows one article: `quon.api.loadBulldozer(ARTICLE_PANE, { id: 'payroll-submit' })`. */
export const ARTICLE_PANE = 'vandrel.app.helpcenter.shared.fab.article';
/** The same for a press: help itself tells what goes wrong. */
export const showArticle = (id: string): void =>
  void quon.api.loadBulldozer(ARTICLE_PANE, { id }).catch(logAndSwallow('The article stays closed.'));

/**
 * The pane of help that a view stands in, beside the page. Manifests name such views in `helpPanes`, by the pane's id; anybody opens one
 * with `quon.api.loadBulldozer(paneId, context)`. Its frame, with the ways out, is `HelpPaneFrame` of `view/help-pane-frame`.
 *
 *     const { context, open } = useHelpPane<{ id: string }>()!;
 */
export interface OpenHelpPane<C = any> {
  /** As the registry knows it. */
  readonly id: string;
  /** With what it was opened. It may be opened anew with something else while it is there. */
  readonly context: C | undefined;
  /** Help is open, and nothing lies on top of this pane. */
  readonly isInSight: boolean;
  /** There is no room for the page beside it, as on a phone: who leads somewhere in the page closes help. */
  readonly coversPage: boolean;
  /** There is a pane below to go back to. */
  readonly hasWayBack: boolean;
  /** Puts another one on top of this, which `back` leaves again. */
  open(paneId: string, context?: unknown): Promise<void>;
  back(): void;
  /** Help goes out of sight, and is as it was when it is opened again. `source`: what was pressed, for the reports. */
  close(source?: string): void;
}

/** Set around each pane. */
export const HelpPaneContext = createContext<OpenHelpPane | undefined>(undefined);

/** Nothing for a view that stands somewhere else. */
export const useHelpPane = <C = any>(): OpenHelpPane<C> | undefined => useContext(HelpPaneContext);
