import { useChildTracker } from '@vandrel/quon/hooks';
import { quon } from '@vandrel/quon/quon';
import { QuonError } from '@vandrel/quon/react/error';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import type { ReactNode } from 'react';
import { HelpCenter, type Opened } from './center';
import { HelpCenterContentSkeletalLoader } from './skeleton';
import type { CenterView, CenterViews } from './views';

/** For whoever opens a view of the help center by its name. Nothing in it can be lost. */
function standalone<V extends CenterView>(root: V) {
  type Properties = CenterViews[V];
  /** It leads on to others in its own place. */
  const View = (properties: Properties) => <HelpCenter start={{ view: root, properties } as Opened} />;
  function Frame({ children }: { children?: ReactNode }) {
    const [, TrackerProvider] = useChildTracker({ root });
    return <TrackerProvider>{children}</TrackerProvider>;
  }
  const tracker = quon.tracker.child({ context: { component: root } });
  return withLazyloadBoundary(View, Frame, (properties: Properties) => properties, {
    onError: (error) => tracker.error(error),
    ErrorComponent: QuonError,
    BusyComponent: HelpCenterContentSkeletalLoader,
    onDirtyPrompt: async () => undefined,
  });
}

export const HomeViewStandalone = standalone('HomeViewStandalone');
export const SearchResultsViewStandalone = standalone('SearchResultsViewStandalone');
export const ArticleViewStandalone = standalone('ArticleViewStandalone');
export const GuideViewStandalone = standalone('GuideViewStandalone');
