import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AssignedToMe } from '../assessments/assigned/assigned-view';
import { reviewStates } from '../data/review-codes';
import { importAnalytics } from '../imports/analytics';
import { reviewAnalytics, reviewTimings } from '../reviews/analytics/review-analytics';
import { cardId, createReviewList, ReviewList } from '../reviews/lists/review-list';
import type { Key } from '../reviews/texts/en';
import { HrHeader } from '../stage/header';
import { useStage } from '../stage/hr-stage';

type Tab = 'all' | 'assigned';
/** The key under which the chosen tab is kept until the user returns. */
const TAB = 'hr.reviews.tab';

/** Shows the company's reviews, and the user's own tasks in them. */
export const PerformanceView = observer(function PerformanceView() {
  const text = useText<Key>();
  const stage = useStage();
  const place = usePlace();
  const found = useController(() => createReviewList(reviewStates.active));
  const [tab, setTab] = useState(
    () =>
      keptScreenState<Tab>(TAB, place) ??
      (stage.steps.place.subjectId === 'assigned' ? 'assigned' : 'all'),
  );
  const turn = (next: Tab) => {
    setTab(next);
    keepScreenState(TAB, place, next);
    stage.rememberPage(next);
  };
  const create = () => {
    reviewTimings.beginNew();
    reviewAnalytics.create(found.isFiltered, found.total, text('reviews.create'));
    void stage.open('prCreateNewReviewView', 'new');
  };
  const add = <QelButton kind="primary" text="reviews.create" onClick={create} />;
  const isEmpty = !found.isNew && found.total === 0 && !found.isFiltered;
  return (
    <div data-vndlautoid={cardId}>
      <HrHeader
        titleKey="reviews.all"
        autoId={`${cardId}.header`}
        actions={
          tab === 'all' && (
            <>
              <QelButton
                kind="tertiary"
                text="reviews.closed"
                onClick={() => void stage.open('prClosedReviewView')}
              />
              {!isEmpty && add}
            </>
          )
        }
      />
      <QelTabs
        label="reviews.all"
        tabs={[
          { id: 'all', text: 'reviews.tab.all' },
          { id: 'assigned', text: 'reviews.tab.assigned' },
        ]}
        value={tab}
        onChange={turn}
      >
        {tab === 'all' ? (
          <ReviewList state={reviewStates.active} list={found} emptyStateAction={add} />
        ) : (
          <AssignedToMe />
        )}
      </QelTabs>
    </div>
  );
});

export const ClosedReviewsView = observer(function ClosedReviewsView() {
  const stage = useStage();
  const found = useController(() => createReviewList(reviewStates.closed));
  const bringIn = () => {
    importAnalytics.begin();
    void stage.open('reviewImportView', 'new');
  };
  return (
    <div data-vndlautoid={cardId}>
      <HrHeader
        titleKey="reviews.closed"
        autoId={`${cardId}.header`}
        // Only on desktop, because users don't have such files on a phone.
        actions={DeviceProfile.isDesktop && <QelButton text="imports.open" onClick={bringIn} />}
      />
      <ReviewList state={reviewStates.closed} list={found} />
    </div>
  );
});
