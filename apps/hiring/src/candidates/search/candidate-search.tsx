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

/** Cells that are called otherwise than their columns. */
const cells: Readonly<Record<string, string>> = { name: 'nameAndEmail', jobPostTitle: 'jobPosting', location: 'jobLocation' };
const headId = (column: string, part = '') => `candidateSearchTableHeader.${column === 'action' ? 'action.' : column}Column${part}`;
const ids = {
  onlyAttribute: 'data-testid',
  head: (column: string) => headId(column),
  headPart: headId,
  cell: (index: number, column: string) => `candidateSearchResultsCardRow.${cells[column] ?? column}.${index}`,
} as const;
const filterIds = {
  button: 'candidateSearchResultsCardHeader.filters.button',
  filter: (name: string) => `candidateSearch.filters.${name}`,
};
const partIds = { icon: 'emptyStateIcon', title: 'emptyStateTitle', subtitle: 'emptyStateDescription' };

/** What stands there. */
function standing({ hasTooMany, list }: CandidateSearchController, isNarrow: boolean | undefined): string {
  if (list.isNew) return 'resultsCardLoading';
  if (hasTooMany) return 'resultsCardTooManyCandidates';
  if (list.total === 0) return list.isNarrowed ? 'resultsCardNoResults' : 'resultsCardNoCandidates';
  return isNarrow ? 'candidateSearchResultsCardNarrow' : 'candidateSearchResultsCardTable';
}

/** Other filters would find nothing, either. */
const hasNothing = ({ hasTooMany, list }: CandidateSearchController): boolean =>
  list.isNew || ((hasTooMany || list.unfilteredTotal === 0) && list.filters.set.length === 0);

/** In pixels, what its columns need. */
const room = 754;

/** Whoever has applied for any of the company’s jobs, by words that may also stand in their resume. */
export const CandidateSearch = observer(function CandidateSearch() {
  const search = useController(() => new CandidateSearchController());
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place, room);
  return (
    <IndexContext value={search.indexOf}>
      <QelMessages id={openingMessageArea} />
      <div ref={place} data-testid={standing(search, isNarrow)}>
        <QelList
          list={search.list}
          label="candidates.search.results"
          autoId="candidates.search"
          ids={ids}
          narrowRow={(row) => <SearchResultCard row={row} />}
          room={room}
          onOpen={search.open}
          tools={
            <>
              <QelFilterDialog
                filters={search.list.filters}
                names={['status', 'jobPostTitle', 'location', 'date', 'where']}
                ids={filterIds}
                collapsible
                disabled={hasNothing(search)}
              />
              <Found list={search.list} />
            </>
          }
          instead={unfound(search)}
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

/** How many there are, on all pages. */
const Found = observer(function Found({ list }: Pick<CandidateSearchController, 'list'>) {
  const text = useText<Key>();
  return (
    <h2 className="candidates-found" data-testid="candidateSearchResultsCardHeader.title">
      {list.isNew ? text('candidates.search.results') : text('candidates.search.count', list.total)}
    </h2>
  );
});

/** Why nothing is there, where more can be said than that. */
function unfound({ hasTooMany, list }: CandidateSearchController) {
  if (list.isNew || list.total > 0) return undefined;
  if (hasTooMany) {
    return (
      <QelEmptyStateMessage
        icon="search_people"
        title="candidates.search.tooMany"
        description="candidates.search.tooManyText"
        autoId="candidateSearchTooManyResults"
        // Spelled like that by those who look for it.
        partIds={{ ...partIds, title: 'emtpyStateTitle' }}
      />
    );
  }
  if (!list.isNarrowed) return undefined;
  const said = list.unfilteredTotal > 0 ? 'candidates.search.allFiltered' : 'candidates.search.notFound';
  return (
    <QelEmptyStateMessage
      icon="no-search-results"
      title={said}
      description={`${said}Text`}
      autoId="candidateSearchNoResults"
      partIds={partIds}
    >
      <QelButton text="candidates.search.showAll" onClick={list.showAll} />
    </QelEmptyStateMessage>
  );
}
