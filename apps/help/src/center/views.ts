import type { Mode } from '@vandrel/framework/global-state';
import { createContext, useContext } from 'react';
import type { ArticleSummary, HelpCategory } from '../records/center';
import type { SearchFilters } from './search-filters';

/** By topic. */
export type CategoryMap = Readonly<Record<string, HelpCategory>>;

export interface HomeProps {
  clientId?: string;
  mode?: Mode;
  categoryMap?: CategoryMap;
}
export interface SearchProps extends HomeProps {
  initialSearchText?: string;
  existingFilters?: SearchFilters;
}
/** The last three lead back to the view that has opened the article. */
export interface ArticleProps extends HomeProps {
  articleId: string;
  title?: string;
  previousPage?: CenterView;
  previousContext?: SearchProps;
  existingFilters?: SearchFilters;
}
export interface GuideProps extends ArticleProps {
  guideId: string;
}

/** What each view of the help center is opened with, by the name that others know it by. */
export interface CenterViews {
  HomeViewStandalone: HomeProps;
  SearchResultsViewStandalone: SearchProps;
  ArticleViewStandalone: ArticleProps;
  GuideViewStandalone: GuideProps;
}
export type CenterView = keyof CenterViews;
export type Navigate = <V extends CenterView>(view: V, properties: CenterViews[V]) => void;

/** Set by the help center around each view. */
export const NavigateContext = createContext<Navigate>(() => undefined);
export const useNavigateToComponent = (): Navigate => useContext(NavigateContext);

/** An article that is part of a guide is read there. */
export function openArticle(navigate: Navigate, { id, title, guideId }: ArticleSummary, way: Partial<ArticleProps>) {
  const properties = { ...way, articleId: id, title };
  if (guideId) navigate('GuideViewStandalone', { ...properties, guideId });
  else navigate('ArticleViewStandalone', properties);
}
