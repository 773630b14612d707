import { type ComponentType, useLayoutEffect, useRef, useState } from 'react';
import { ArticleView } from './article-view';
import { GuideView } from './guide-view';
import { HomeView } from './home-view';
import { SearchResultsView } from './search-results-view';
import { type CenterView, type CenterViews, NavigateContext } from './views';

const views: { [V in CenterView]: ComponentType<CenterViews[V]> } = {
  HomeViewStandalone: HomeView,
  SearchResultsViewStandalone: SearchResultsView,
  ArticleViewStandalone: ArticleView,
  GuideViewStandalone: GuideView,
};

export type OpenedHelpView = {
  [V in CenterView]: { view: V; properties: CenterViews[V] };
}[CenterView];

/** Shows one view of the help center at a time. Each view can open others. */
export function HelpCenter({ start }: { start: OpenedHelpView }) {
  const [{ opened, count }, setShown] = useState({ opened: start, count: 0 });
  const View = views[opened.view] as ComponentType<object>;
  const place = useRef<HTMLDivElement>(null);
  // The button that had the focus disappears with the former view, so the focus moves to the new
  // one.
  useLayoutEffect(() => {
    if (count > 0) place.current!.focus({ preventScroll: true });
  }, [count]);
  return (
    <NavigateContext
      value={(view, properties) =>
        setShown({ opened: { view, properties } as OpenedHelpView, count: count + 1 })
      }
    >
      {/* The key resets the state if the same view opens again, for example with another article. */}
      <div ref={place} className="help-center-place" tabIndex={-1}>
        <View key={count} {...opened.properties} />
      </div>
    </NavigateContext>
  );
}
