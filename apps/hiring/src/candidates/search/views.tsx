import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtBreadcrumb } from '@vandrel/zarnet/react/breadcrumb';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { useHiringStage } from '../../stage/hiring-stage-controller';
import type { Key as JobKey } from '../../texts/en';
import type { Key } from '../texts/en';
import { CandidateSearch } from './candidate-search';

interface SearchPageProps {
  /** Called by the back link. If missing, there is no link. */
  backToDashboardCallback?(): void;
}

function SearchPage({ backToDashboardCallback }: SearchPageProps) {
  const text = useText<Key | JobKey>();
  const title = text('candidates.search');
  const breadcrumb = (
    <ZrtBreadcrumb aria-label={text('hiring.title')}>
      <ol>
        <li>
          <ZrtButton role="link" data-testid="breadcrumb.hiring" onClick={backToDashboardCallback}>
            {text('hiring.jobs')}
          </ZrtButton>
        </li>
        <li aria-current="page" data-testid="breadcrumb.candidates">
          {title}
        </li>
      </ol>
    </ZrtBreadcrumb>
  );
  return (
    <>
      <QelUnifiedHeader
        titleKey={title}
        autoId="candidateSearchHeader"
        information={text('candidates.search.hint')}
        breadcrumb={backToDashboardCallback && breadcrumb}
      />
      <CandidateSearch />
    </>
  );
}

/** The search as a view of hiring. */
export function SearchView() {
  const stage = useHiringStage();
  return <SearchPage backToDashboardCallback={() => void stage.open('jobs')} />;
}

/** The search as a component for other pages. */
export const CandidateSearchView = withLazyloadBoundary(SearchPage, {
  mapLoadToProps: (props: SearchPageProps = {}) => props,
});
