import type { Mode } from '@vandrel/framework/global-state';
import { createContext, useContext } from 'react';
import type { ArticleSummary, HelpCategory } from '../records/center';
import type { SearchFilters } from './search-filters';

/** The categories by their id. */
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
/** The last three fields lead back to the view that opened the article. */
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

/** The properties of each view, by the name under which other parts of the portal open it. */
export interface CenterViews {
  HomeViewStandalone: HomeProps;
  SearchResultsViewStandalone: SearchProps;
  ArticleViewStandalone: ArticleProps;
  GuideViewStandalone: GuideProps;
}
export type CenterView = keyof CenterViews;
export type Navigate = <V extends CenterView>(view: V, properties: CenterViews[V]) => void;

/** The function that opens another view. The help center provides it to each view. */
export const NavigateContext = createContext<Navigate>(() => undefined);
export const useNavigateToComponent = (): Navigate => useContext(NavigateContext);

export function openArticle(
  navigate: Navigate,
  { id, title, guideId }: ArticleSummary,
  previousView: Partial<ArticleProps>,
) {
  const properties = { ...previousView, articleId: id, title };
  if (guideId) navigate('GuideViewStandalone', { ...properties, guideId });
  else navigate('ArticleViewStandalone', properties);
}
