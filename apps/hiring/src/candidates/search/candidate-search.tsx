import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { openingMessageArea } from '../open-candidate';
import type { Key } from '../texts/en';
import { CandidateSearchController } from './candidate-search-controller';
import { IndexContext, SearchResultCard } from './cells';

/** The cells whose test ID differs from the name of their column. */
const cellNames: Readonly<Record<string, string>> = {
  name: 'nameAndEmail',
  jobPostTitle: 'jobPosting',
  location: 'jobLocation',
};
const headId = (column: string, part = '') =>
  `candidateSearchTableHeader.${column === 'action' ? 'action.' : column}Column${part}`;
const ids = {
  onlyAttribute: 'data-testid',
  head: (column: string) => headId(column),
  headPart: headId,
  cell: (index: number, column: string) =>
    `candidateSearchResultsCardRow.${cellNames[column] ?? column}.${index}`,
} as const;
const filterIds = {
  button: 'candidateSearchResultsCardHeader.filters.button',
  filter: (name: string) => `candidateSearch.filters.${name}`,
};
const partIds = {
  icon: 'emptyStateIcon',
  title: 'emptyStateTitle',
  subtitle: 'emptyStateDescription',
};

/** Returns the test ID for what the page currently shows. */
function testIdOf(
  { hasTooMany, list }: CandidateSearchController,
  isNarrow: boolean | undefined,
): string {
  if (list.isNew) return 'resultsCardLoading';
  if (hasTooMany) return 'resultsCardTooManyCandidates';
  if (list.total === 0) return list.isFiltered ? 'resultsCardNoResults' : 'resultsCardNoCandidates';
  return isNarrow ? 'candidateSearchResultsCardNarrow' : 'candidateSearchResultsCardTable';
}

/** True if the filters should be disabled, because there is nothing to filter. */
const hasNothingToFilter = ({ hasTooMany, list }: CandidateSearchController): boolean => {
  const isEmpty = hasTooMany || list.unfilteredTotal === 0;
  return list.isNew || (isEmpty && list.filters.active.length === 0);
};

/** The width that the columns need, in pixels. */
const neededWidth = 754;

/** Searches the applicants for all jobs of the company. */
export const CandidateSearch = observer(function CandidateSearch() {
  const search = useController(() => new CandidateSearchController());
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place, neededWidth);
  return (
    <IndexContext value={search.indexOf}>
      <QelMessages id={openingMessageArea} />
      <div ref={place} data-testid={testIdOf(search, isNarrow)}>
        <QelList
          list={search.list}
          label="candidates.search.results"
          autoId="candidates.search"
          ids={ids}
          narrowRow={(row) => <SearchResultCard row={row} />}
          room={neededWidth}
          onOpen={search.open}
          tools={
            <>
              <QelFilterDialog
                filters={search.list.filters}
                names={['status', 'jobPostTitle', 'location', 'date', 'where']}
                ids={filterIds}
                collapsible
                disabled={hasNothingToFilter(search)}
              />
              <ResultCount list={search.list} />
            </>
          }
          instead={emptyListMessage(search)}
          empty={
            <QelEmptyStateMessage
              icon="search_people"
              title="candidates.search.none"
              description="candidates.search.noneText"
              autoId="candidateSearchNoCandidates"
              partIds={partIds}
            />
          }
        />
      </div>
    </IndexContext>
  );
});

/** Shows the number of results on all pages. */
const ResultCount = observer(function ResultCount({
  list,
}: Pick<CandidateSearchController, 'list'>) {
  const text = useText<Key>();
  return (
    <h2 className="candidates-found" data-testid="candidateSearchResultsCardHeader.title">
      {list.isNew ? text('candidates.search.results') : text('candidates.search.count', list.total)}
    </h2>
  );
});

/** Returns a message that explains an empty list. Undefined if the default message is enough. */
function emptyListMessage({ hasTooMany, list }: CandidateSearchController) {
  if (list.isNew || list.total > 0) return undefined;
  if (hasTooMany) {
    return (
      <QelEmptyStateMessage
        icon="search_people"
        title="candidates.search.tooMany"
        description="candidates.search.tooManyText"
        autoId="candidateSearchTooManyResults"
        // The typo is needed, because existing tests use this ID.
        partIds={{ ...partIds, title: 'emtpyStateTitle' }}
      />
    );
  }
  if (!list.isFiltered) return undefined;
  const titleKey =
    list.unfilteredTotal > 0 ? 'candidates.search.allFiltered' : 'candidates.search.notFound';
  return (
    <QelEmptyStateMessage
      icon="no-search-results"
      title={titleKey}
      description={`${titleKey}Text`}
      autoId="candidateSearchNoResults"
      partIds={partIds}
    >
      <QelButton text="candidates.search.showAll" onClick={list.showAll} />
    </QelEmptyStateMessage>
  );
}
