import { standaloneComponent } from '@vandrel/quon/view/standalone-component';
import { HelpCenter, type OpenedHelpView } from './center';
import { HelpCenterContentSkeletalLoader } from './skeleton';
import type { CenterView, CenterViews } from './views';

/**
 * Returns a component for other parts of the portal that open a view of the help center by its
 * name. The help center has no data that could be lost when it closes.
 */
function beginningWith<V extends CenterView>(root: V) {
  type Properties = CenterViews[V];
  const View = (properties: Properties) => (
    <HelpCenter start={{ view: root, properties } as OpenedHelpView} />
  );
  return standaloneComponent(root, View, (properties: Properties) => properties, {
    BusyComponent: HelpCenterContentSkeletalLoader,
  });
}

export const HomeViewStandalone = beginningWith('HomeViewStandalone');
export const SearchResultsViewStandalone = beginningWith('SearchResultsViewStandalone');
export const ArticleViewStandalone = beginningWith('ArticleViewStandalone');
export const GuideViewStandalone = beginningWith('GuideViewStandalone');
