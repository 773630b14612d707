import { logAndSwallow } from '@vandrel/framework/errors';
import { createContext, useContext } from 'react';
import { quon } from '../quon/quon';

/**
 * The help pane that shows an article: `quon.api.loadBulldozer(ARTICLE_PANE, { id: 'payroll-submit'
 * })`.
 */
export const ARTICLE_PANE = 'vandrel.app.helpcenter.shared.fab.article';
/** Opens an article when the user clicks. The help pane itself shows errors. */
export const showArticle = (id: string): void =>
  void quon.api
    .loadBulldozer(ARTICLE_PANE, { id })
    .catch(logAndSwallow('The article stays closed.'));

/**
 * The help pane that contains a view. Manifests list such views in `helpPanes`, by the id of the
 * pane. Any code can open one with `quon.api.loadBulldozer(paneId, context)`. Put the view into a
 * `HelpPaneFrame` of `view/help-pane-frame`, which has the buttons to go back and to close.
 *
 *     const { context, open } = useHelpPane<{ id: string }>()!;
 */
export interface OpenHelpPane<C = any> {
  readonly id: string;
  /** The context that the pane was opened with. It can change while the pane is open. */
  readonly context: C | undefined;
  /** True if help is open and no other pane covers this one. */
  readonly isInSight: boolean;
  /** True if help covers the whole page, as on a phone. Links to the page must then close help. */
  readonly coversPage: boolean;
  readonly hasWayBack: boolean;
  /** Opens another pane above this one. `back` closes it again. */
  open(paneId: string, context?: unknown): Promise<void>;
  back(): void;
  /**
   * Hides help. Its panes keep their state until it is opened again. `source` is the button that
   * was pressed, for analytics.
   */
  close(source?: string): void;
}

export const HelpPaneContext = createContext<OpenHelpPane | undefined>(undefined);

export const useHelpPane = <C = any>(): OpenHelpPane<C> | undefined => useContext(HelpPaneContext);
