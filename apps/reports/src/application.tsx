import { useController } from '@vandrel/framework/controller';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { Library } from './library/library';
import { ReportsStage, StageContext } from './stage/stage';

const views = {
  runs: () => import('./runs/runs').then(({ Runs }) => Runs),
  set: () => import('./sets/set-page').then(({ SetPage }) => SetPage),
  live: () => import('./live/live-report').then(({ LiveReport }) => LiveReport),
  insights: () => import('./analytics/analytics').then(({ CompanyInsights }) => CompanyInsights),
  premium: () => import('./analytics/analytics').then(({ PremiumAnalytics }) => PremiumAnalytics),
  builder: () => import('./analytics/analytics').then(({ ReportBuilder }) => ReportBuilder),
};

export function ReportsApplication() {
  const stage = useController(() => new ReportsStage(views));
  return (
    <StageContext value={stage}>
      <QelSteps steps={stage.steps} otherwise={<Library />} />
    </StageContext>
  );
}
