import './dashboard.css';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { useController } from '@vandrel/framework/controller';
import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { cardTimings } from '../analytics/card-analytics';
import { hasProduct } from '../data/products';
import { UpcomingCard } from '../events/upcoming-card';
import { DashboardDemographicsCard } from '../insights/demographics-card';
import { DashboardTurnoverCard } from '../insights/turnover-card';
import { PerformanceReviewsCardComponentStandalone } from '../reviews/lists/reviews-card';
import { HrHeader } from '../stage/header';
import { useStage } from '../stage/hr-stage';
import { HostedCard } from './hosted-card';
import { classicPagesAddress } from './hr-tools';
import { HrToolsCard } from './hr-tools-card';
import { HrRepliesCard } from './replies-card';

/**
 * Returns true after half a second. Browsers limit parallel requests, so the cards that most users
 * see without scrolling load first.
 */
function useLater(): boolean {
  const [isLater, setIsLater] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLater(true), 500);
    return () => clearTimeout(timer);
  }, []);
  return isLater;
}

export const HrDashboard = observer(function HrDashboard() {
  const { company } = usePlace();
  const { open } = useStage();
  useState(() => cardTimings.begin());
  const { load: classicAddress } = useController(() =>
    loadOnce(async (client) => client && classicPagesAddress(client)),
  );
  const isLater = useLater();
  const hasReports =
    company !== undefined && hasProduct(company, ApplicationConstants.ONLINE_REPORTS_ID);
  return (
    <>
      <HrHeader
        titleKey="vandrel.app.humanresources.title"
        information={company?.displayName}
        actions={
          classicAddress.value && (
            <QelButton
              kind="tertiary"
              icon="link-out"
              text="hr.offers.classic"
              onClick={() => followLink(classicAddress.value!)}
            />
          )
        }
      />
      <div className="hr-cards">
        <div>
          <PerformanceReviewsCardComponentStandalone open={open} />
          <UpcomingCard />
          {isLater && (
            <>
              <HostedCard id="CompensationBenchmarkBannerStandalone" />
              <HostedCard id="JobBoardCard" />
              <HrRepliesCard />
              <HrToolsCard />
            </>
          )}
        </div>
        {hasReports && (
          <div>
            <DashboardTurnoverCard kind="headcount" />
            <DashboardTurnoverCard kind="turnover" />
            <DashboardDemographicsCard />
          </div>
        )}
      </div>
    </>
  );
});
