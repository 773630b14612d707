import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { type Place, PlaceContext, placeOf } from '@vandrel/framework/place';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { Fragment } from 'react';
import { HiringHeader } from '../../stage/header';
import type { Key } from '../texts/en';
import { CandidateSearch } from './candidate-search';

/** In hiring. */
export function SearchView() {
  const text = useText<Key>();
  return (
    <>
      <HiringHeader titleKey="candidates.search" information={text('candidates.search.hint')} />
      <CandidateSearch />
    </>
  );
}

interface Hosted {
  place: Place;
  /** Left out, there is no way back. */
  backToDashboardCallback?(): void;
}

function HostedSearch({ place, backToDashboardCallback }: Hosted) {
  const text = useText<Key>();
  return (
    <PlaceContext value={place}>
      <QelUnifiedHeader
        titleKey="candidates.search"
        information={text('candidates.search.hint')}
        breadcrumb={backToDashboardCallback && <BackLink text="hiring.jobs" onClick={backToDashboardCallback} />}
      />
      <CandidateSearch />
    </PlaceContext>
  );
}

/** On other pages, which say where it stands. */
export const CandidateSearchView = withLazyloadBoundary<Hosted, [Partial<Hosted>?]>(
  HostedSearch,
  Fragment,
  ({ place = placeOf('CandidateSearchView'), ...given } = {}) => ({ place, ...given }),
);
