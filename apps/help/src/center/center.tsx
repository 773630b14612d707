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

/** A view of the help center with what it is opened with. */
export type OpenedHelpView = { [V in CenterView]: { view: V; properties: CenterViews[V] } }[CenterView];

/** Shows one view at a time; each leads on to others. */
export function HelpCenter({ start }: { start: OpenedHelpView }) {
  const [{ opened, count }, setShown] = useState({ opened: start, count: 0 });
  const View = views[opened.view] as ComponentType<object>;
  const place = useRef<HTMLDivElement>(null);
  // What was pressed has gone with the former view.
  useLayoutEffect(() => {
    if (count > 0) place.current!.focus({ preventScroll: true });
  }, [count]);
  return (
    <NavigateContext value={(view, properties) => setShown({ opened: { view, properties } as OpenedHelpView, count: count + 1 })}>
      {/* The same view with something else begins anew. */}
      <div ref={place} className="help-center-place" tabIndex={-1}>
        <View key={count} {...opened.properties} />
      </div>
    </NavigateContext>
  );
}
