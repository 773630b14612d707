import { standaloneComponent } from '@vandrel/quon/view/standalone-component';
import { HelpCenter, type OpenedHelpView } from './center';
import { HelpCenterContentSkeletalLoader } from './skeleton';
import type { CenterView, CenterViews } from './views';

/**
 * Returns a component for other parts of the portal that open a view of the help center by its
 * name. The help center has no data that could be lost when it closes.
 */
function standaloneView<V extends CenterView>(view: V) {
  type Properties = CenterViews[V];
  const View = (properties: Properties) => (
    <HelpCenter start={{ view, properties } as OpenedHelpView} />
  );
  return standaloneComponent(view, View, (properties: Properties) => properties, {
    BusyComponent: HelpCenterContentSkeletalLoader,
  });
}

export const HomeViewStandalone = standaloneView('HomeViewStandalone');
export const SearchResultsViewStandalone = standaloneView('SearchResultsViewStandalone');
export const ArticleViewStandalone = standaloneView('ArticleViewStandalone');
export const GuideViewStandalone = standaloneView('GuideViewStandalone');
