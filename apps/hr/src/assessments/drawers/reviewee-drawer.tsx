import '../../reviews/reviews.css';
import '../assessments.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { loadPerson } from '@vandrel/people/client';
import { nameOf, type PersonKey } from '@vandrel/people/person';
import { makeObservable, observable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { RevieweeFilter, RevieweeReview } from '../../data/assessments';
import { ownWeid } from '../../data/performance-service';
import { REVIEWS_CHANGED } from '../../reviews/data/reviews-service';
import { usePeriodText } from '../../reviews/lists/period-text';
import { daysOfPeriod } from '../../reviews/model/local-time';
import { assessments } from '../assessments-service';
import { Results } from './results';

/** The employee whose reviews are shown. Without a `weid`, they are the user's own. */
export interface RevieweeDrawerContext extends Partial<PersonKey> {
  ssoCaid: string;
  /** The tab that opens first. 1 is the tab with past reviews. */
  tabIndex?: 0 | 1;
}

const tabs = ['Active', 'Past'] as const satisfies readonly RevieweeFilter[];

class RevieweeController {
  tab: RevieweeFilter = 'Active';
  name: string | undefined = undefined;
  weid: string | undefined = undefined;
  readonly drawer = new DrawerBase<RevieweeDrawerContext>();
  readonly reviews = new Load((tab: RevieweeFilter) => this.loadReviews(tab), {
    follows: REVIEWS_CHANGED,
  });

  constructor() {
    makeObservable(this, { tab: observable, name: observable, weid: observable });
  }

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => {
        const { tabIndex = 0, weid } = this.drawer.context!;
        runInAction(() => Object.assign(this, { weid, name: undefined }));
        this.show(tabs[tabIndex]);
        if (weid) void this.lookUpName();
      },
    });
    return this.reviews.end;
  }

  readonly show = (tab: RevieweeFilter): void => {
    this.tab = tab;
    void this.reviews.clearAndLoad(tab);
  };

  readonly open = ({ reviewId, title, status, schedules, isHroReview }: RevieweeReview): void => {
    const { ssoCaid: caid, weid } = this.drawer.context!;
    const { scheduleType } = schedules;
    void this.drawer.open('vandrel.app.humanresources.drawers.prReviewersDrawer', {
      caid,
      selectedReview: {
        reviewId,
        title,
        status,
        scheduleType,
        isHroReview,
        revieweeWeId: this.weid!,
        name: this.name,
        isOfPerson: weid !== undefined,
      },
      launchLocation: weid && !isHroReview ? 'hr' : undefined,
    });
  };

  private async loadReviews(tab: RevieweeFilter): Promise<RevieweeReview[]> {
    const { ssoCaid } = this.drawer.context!;
    const weid = this.weid ?? (await ownWeid(ssoCaid));
    if (!weid) return [];
    this.weid = weid;
    const isAdministrator = inject(GlobalStateService).getState().mode === 'admin' || isStaff();
    const includeFormer = isAdministrator && tab === 'Past';
    const reviews = await assessments.reviewsOf(ssoCaid, weid, tab, { includeFormer });
    if (isAdministrator) return reviews;
    // Reviewees can't read peer assessments, so a review that has only those is left out.
    return reviews.filter(
      ({ assessmentCount = Infinity, peerAssessmentCount = 0 }) =>
        assessmentCount > peerAssessmentCount,
    );
  }

  private async lookUpName() {
    const { ssoCaid, weid } = this.drawer.context!;
    const person = await loadPerson({ ssoCaid, weid: weid! }).catch(Tracker.errors.log);
    if (person && weid === this.weid) this.name = nameOf(person.names);
  }
}

/** Lists the current and past reviews of one employee. */
export const RevieweeDrawer = observer(function RevieweeDrawer() {
  const periodText = usePeriodText();
  const { drawer, tab, name, reviews, show, open } = useController(() => new RevieweeController());
  const isOwn = !drawer.context?.weid;
  return (
    <DrawerFrame
      title={isOwn ? 'assessments.mine' : (name ?? 'assessments.theirs')}
      subtitle={name && 'assessments.theirs'}
    >
      <QelTabs
        label="assessments.theirs"
        tabs={tabs.map((id) => ({ id, text: `assessments.tab.${id}` }))}
        value={tab}
        onChange={show}
      >
        <QelLoad load={reviews} autoId={tab === 'Past' ? 'past-reviews-load-error' : undefined}>
          {(found) =>
            found.length > 0 ? (
              <QelCardList>
                {found.map((review) => (
                  <QelRow
                    key={`${review.isHroReview} ${review.reviewId}`}
                    onOpen={() => open(review)}
                  >
                    <span className="zrt-lines">
                      {review.title}
                      <small>{periodText(daysOfPeriod(review.period))}</small>
                    </span>
                    <Results results={review.results} />
                  </QelRow>
                ))}
              </QelCardList>
            ) : (
              <QelEmptyStateMessage
                icon="quon-i-document-doclistpen-01"
                title={`assessments.none.${tab}`}
              />
            )
          }
        </QelLoad>
      </QelTabs>
    </DrawerFrame>
  );
});
