import '../reviews/reviews.css';
import './assessments.css';
import { openDrawer } from '@vandrel/framework/drawers';
import { companyProposal } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useText } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { type TileProps, useTile } from '@vandrel/framework/tile';
import { Tracker } from '@vandrel/framework/tracking';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { RevieweeReview } from '../data/assessments';
import { REVIEWS_CHANGED } from '../reviews/data/reviews-service';
import { usePeriodText } from '../reviews/lists/period-text';
import { daysOfPeriod } from '../reviews/model/local-time';
import type { HrCenterEntryContext } from '../stage/entry';
import {
  assessmentTimings,
  type PerformanceTileFacts,
  performanceTileAnalytics,
} from './analytics';
import { assessments } from './assessments-service';
import { Results } from './drawers/results';
import type { Key } from './texts/en';

const prefix = 'vandrel.app.humanresources.tile.performance';

interface LatestReview {
  /** The current review, or else the latest. */
  review?: RevieweeReview;
  isComplete: boolean;
}
async function latestOf(caid: string, weid: string): Promise<LatestReview> {
  assessmentTimings.beginTile();
  const [active] = await assessments.reviewsOf(caid, weid, 'Active');
  const pastReviews = active
    ? []
    : await assessments.reviewsOf(caid, weid, 'Past', { includeFormer: true });
  assessmentTimings.endTile();
  return { review: active ?? pastReviews[0], isComplete: !active };
}

/** Shows the current or latest review on an employee's dashboard, with a link to all of them. */
export function PerformanceTile({ worker, tileId }: TileProps) {
  const text = useText<Key>();
  const periodText = usePeriodText();
  const { ssoCaid, clientId, weid, workerId, workerPromise } = worker!;
  const found = useTile({
    load: () => latestOf(ssoCaid, weid),
    follows: REVIEWS_CHANGED,
  });
  if (!found) return null;
  const { review, isComplete } = found;
  const footer = text(review ? `${prefix}.footerLabel` : `${prefix}.emptyState.footerLabel`);
  /** Waits for the data about the employee, which every record contains. */
  const track = (report: (facts: PerformanceTileFacts) => void) =>
    workerPromise.then((loaded) => {
      const { currentStatus, employmentType } = loaded.worker ?? {};
      report({ weid, footer, statusType: currentStatus?.statusType, employmentType });
    }, Tracker.errors.log);
  const open = async () => {
    if (review) {
      openDrawer('vandrel.app.humanresources.drawers.prRevieweeDrawer', {
        clientId,
        ssoCaid,
        workerId,
        weid,
        tabIndex: isComplete ? 1 : 0,
      });
      return track((facts) => performanceTileAnalytics.openDrawer(facts, isComplete));
    }
    const place = { app: isStaff() ? 'HRO_ADMINT' : 'HRO_ADM', ...companyProposal(ssoCaid) };
    const context: HrCenterEntryContext = { viewId: 'prPerformanceView' };
    const isOpen = await openAppWithTrail('hr.toDashboard', place, {
      ...context,
      clientId,
      ssoCaid,
      workerId,
      weid,
    });
    if (isOpen) track(performanceTileAnalytics.openStage);
  };
  return (
    <QelCard
      autoId={`${tileId}.container`}
      header={
        <span data-vndlautoid={`${tileId}.header.label`}>
          {text('vandrel.app.humanresources.views.performanceView.title')}
        </span>
      }
      actions={<QelButton kind="tertiary" text={footer} onClick={() => void open()} />}
    >
      {review ? (
        <div className="assessments-tile">
          <span className="zrt-lines">
            <small>{text(`${prefix}.review.${isComplete ? 'mostRecent' : 'inProgress'}`)}</small>
            {review.title}
            <small>
              {text(`${prefix}.review.period`, periodText(daysOfPeriod(review.period)))}
            </small>
          </span>
          <Results results={review.results} />
        </div>
      ) : (
        <QelEmptyStateMessage title="assessments.tile.none" />
      )}
    </QelCard>
  );
}
