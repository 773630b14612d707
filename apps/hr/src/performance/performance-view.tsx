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
  const list = useController(() => createReviewList(reviewStates.active));
  const [tab, setTab] = useState(() => {
    const tabOfLink: Tab = stage.steps.place.subjectId === 'assigned' ? 'assigned' : 'all';
    return keptScreenState<Tab>(TAB, place) ?? tabOfLink;
  });
  const chooseTab = (next: Tab) => {
    setTab(next);
    keepScreenState(TAB, place, next);
    stage.rememberPage(next);
  };
  const create = () => {
    reviewTimings.beginNew();
    reviewAnalytics.create(list.isFiltered, list.total, text('reviews.create'));
    void stage.open('prCreateNewReviewView', 'new');
  };
  const createButton = <QelButton kind="primary" text="reviews.create" onClick={create} />;
  const isEmpty = !list.isNew && list.total === 0 && !list.isFiltered;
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
              {!isEmpty && createButton}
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
        onChange={chooseTab}
      >
        {tab === 'all' ? (
          <ReviewList state={reviewStates.active} list={list} emptyStateAction={createButton} />
        ) : (
          <AssignedToMe />
        )}
      </QelTabs>
    </div>
  );
});

export const ClosedReviewsView = observer(function ClosedReviewsView() {
  const stage = useStage();
  const list = useController(() => createReviewList(reviewStates.closed));
  const openImport = () => {
    importAnalytics.begin();
    void stage.open('reviewImportView', 'new');
  };
  return (
    <div data-vndlautoid={cardId}>
      <HrHeader
        titleKey="reviews.closed"
        autoId={`${cardId}.header`}
        // Only on desktop, because users don't have such files on a phone.
        actions={DeviceProfile.isDesktop && <QelButton text="imports.open" onClick={openImport} />}
      />
      <ReviewList state={reviewStates.closed} list={list} />
    </div>
  );
});
