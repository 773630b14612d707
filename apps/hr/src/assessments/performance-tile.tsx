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
import { dayIn } from '../reviews/model/local-time';
import type { HrCenterEntryContext } from '../stage/entry';
import { assessmentTimings, performanceTileAnalytics } from './analytics';
import { assessments } from './assessments-service';
import { Results } from './drawers/results';
import type { Key } from './texts/en';

const name = 'vandrel.app.humanresources.tile.performance';

interface Found {
  /** The current review, or else the latest. */
  review?: RevieweeReview;
  isComplete: boolean;
}
async function latestOf(caid: string, weid: string): Promise<Found> {
  assessmentTimings.beginTile();
  const [active] = await assessments.reviewsOf(caid, weid, 'Active');
  const review = active ?? (await assessments.reviewsOf(caid, weid, 'Past', true))[0];
  assessmentTimings.endTile();
  return { review, isComplete: !active };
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
  const footer = text(review ? `${name}.footerLabel` : `${name}.emptyState.footerLabel`);
  const tell = (report: (told: Parameters<typeof performanceTileAnalytics.openStage>[0]) => void) =>
    workerPromise.then(({ worker: of }) => {
      report({
        weid,
        footer,
        statusType: of?.currentStatus?.statusType,
        employmentType: of?.employmentType,
      });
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
      return tell((told) => performanceTileAnalytics.openDrawer(told, isComplete));
    }
    const place = { app: isStaff() ? 'HRO_ADMINT' : 'HRO_ADM', ...companyProposal(ssoCaid) };
    const context: HrCenterEntryContext = { viewId: 'prPerformanceView' };
    if (
      await openAppWithTrail('hr.toDashboard', place, {
        ...context,
        clientId,
        ssoCaid,
        workerId,
        weid,
      })
    )
      tell(performanceTileAnalytics.openStage);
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
            <small>{text(`${name}.review.${isComplete ? 'mostRecent' : 'inProgress'}`)}</small>
            {review.title}
            <small>
              {text(
                `${name}.review.period`,
                periodText({
                  from: dayIn(review.period.startDate),
                  to: dayIn(review.period.endDate),
                }),
              )}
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
