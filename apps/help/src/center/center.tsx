import { type ComponentType, useLayoutEffect, useRef, useState } from 'react';
import { ArticleView } from './article-view';
import { GuideView } from './guide-view';
import { HomeView } from './home-view';
import { SearchResultsView } from './search-results-view';
import { CenterContext, type CenterView, type CenterViews } from './views';

const views: { [V in CenterView]: ComponentType<CenterViews[V]> } = {
  HomeViewStandalone: HomeView,
  SearchResultsViewStandalone: SearchResultsView,
  ArticleViewStandalone: ArticleView,
  GuideViewStandalone: GuideView,
};

/** A view of the help center with what it is opened with. */
export type Opened = { [V in CenterView]: { view: V; properties: CenterViews[V] } }[CenterView];

/** Shows one view at a time; each leads on to others. */
export function HelpCenter({ start }: { start: Opened }) {
  const [{ opened, count }, setShown] = useState({ opened: start, count: 0 });
  const View = views[opened.view] as ComponentType<object>;
  const place = useRef<HTMLDivElement>(null);
  // What was pressed has gone with the former view.
  useLayoutEffect(() => {
    if (count > 0) place.current!.focus({ preventScroll: true });
  }, [count]);
  return (
    <CenterContext value={(view, properties) => setShown({ opened: { view, properties } as Opened, count: count + 1 })}>
      {/* The same view with something else begins anew. */}
      <div ref={place} className="help-center-place" tabIndex={-1}>
        <View key={count} {...opened.properties} />
      </div>
    </CenterContext>
  );
}
