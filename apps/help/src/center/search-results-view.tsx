import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { helpCenter } from '../data/help-center';
import type { ArticleSummary } from '../records/center';
import type { Key } from '../texts/en';
import { loadCategories } from './categories';
import { CenterFrame } from './center-frame';
import { canChat, openChat } from './chat';
import { FilterControls } from './filter-controls';
import { loadForAllCompanies } from './load-for-all-companies';
import { filtersAfterChange, newFilters, passes, type SearchFilters } from './search-filters';
import { SearchForm } from './search-form';
import { type CategoryMap, openArticle, type SearchProps, useNavigateToComponent } from './views';

interface SearchResults {
  categoryMap: CategoryMap;
  articles: readonly ArticleSummary[];
}

/**
 * Without a search text, it returns the articles of all categories. The filters then narrow them to
 * a topic.
 */
async function searchArticles(
  searchText: string,
  knownCategories?: CategoryMap,
): Promise<SearchResults> {
  const [categoryMap, found] = await Promise.all([
    loadCategories(knownCategories),
    searchText.trim() ? helpCenter.search({ search: searchText }) : undefined,
  ]);
  const articles =
    found ?? Object.values(categoryMap).flatMap((category) => category.articles ?? []);
  return { categoryMap, articles };
}

export const SearchResultsView = observer(function SearchResultsView(properties: SearchProps) {
  const { initialSearchText = '', clientId, mode, categoryMap, existingFilters } = properties;
  const text = useText<Key>();
  const navigateToComponent = useNavigateToComponent();
  const { load } = useController(() =>
    loadForAllCompanies(() => searchArticles(initialSearchText, categoryMap)),
  );
  const home = { clientId, mode, categoryMap: load.value?.categoryMap ?? categoryMap };
  return (
    <CenterFrame
      title={text(initialSearchText ? 'help.results' : 'help.articles')}
      onBack={() => navigateToComponent('HomeViewStandalone', home)}
    >
      <SearchForm {...home} initialText={initialSearchText} />
      <QelLoad load={load} header="help.searchFailed">
        {(results) => (
          <Results
            results={results}
            searchText={initialSearchText}
            existingFilters={existingFilters}
            home={home}
          />
        )}
      </QelLoad>
    </CenterFrame>
  );
});

interface ResultsProps {
  results: SearchResults;
  searchText: string;
  existingFilters?: SearchFilters;
  home: SearchProps;
}

function Results({ results, searchText, existingFilters, home }: ResultsProps) {
  const text = useText<Key>();
  const navigateToComponent = useNavigateToComponent();
  const { categoryMap, articles } = results;
  const [filters, setFilters] = useState(
    () => existingFilters ?? newFilters(Object.keys(categoryMap), home.mode),
  );
  const shownArticles = articles.filter((article) => passes(filters, article));
  const previousView = {
    ...home,
    previousPage: 'SearchResultsViewStandalone' as const,
    previousContext: { ...home, initialSearchText: searchText },
    existingFilters: filters,
  };
  return (
    <>
      <FilterControls
        filters={filters}
        categoryMap={categoryMap}
        onChange={({ target }) => setFilters(filtersAfterChange(filters, target))}
      />
      <p role="status" className="help-hint">
        {text('help.found', shownArticles.length)}
      </p>
      {shownArticles.length === 0 ? (
        <QelEmptyStateMessage
          icon="no-search-results"
          title="help.nothingFound"
          description={articles.length > 0 ? 'help.nothingFoundFilters' : 'help.nothingFoundWords'}
        >
          {canChat() && (
            <QelButton
              text="help.askAssistant"
              onClick={() => void openChat(searchText).catch(() => undefined)}
            />
          )}
        </QelEmptyStateMessage>
      ) : (
        <QelCardList>
          {shownArticles.map((article) => (
            <QelRow
              key={article.id}
              onOpen={() => openArticle(navigateToComponent, article, previousView)}
            >
              <span className="help-result">
                <strong>{article.title ?? article.id}</strong>
                {article.summary && <span>{article.summary}</span>}
                <span className="help-hint">{article.topicDisplayName}</span>
              </span>
            </QelRow>
          ))}
        </QelCardList>
      )}
    </>
  );
}
