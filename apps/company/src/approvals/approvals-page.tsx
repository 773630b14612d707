import { approvalRulesRight } from '@vandrel/company/approvals';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useRights } from '@vandrel/framework/rights';
import { Steps } from '@vandrel/framework/steps';
import { observer } from 'mobx-react-lite';
import { approvalAnalytics } from './approval-analytics';

const tabs = [
  { id: 'current', text: 'approvals.current' },
  { id: 'history', text: 'approvals.history' },
] as const;

const approvalSteps = () =>
  new Steps({
    address: 'approvals',
    views: {
      current: {
        load: () =>
          import('./requests/request-lists').then(({ CurrentRequests }) => CurrentRequests),
      },
      history: {
        load: () => import('./requests/request-lists').then(({ PastRequests }) => PastRequests),
      },
    },
    way: () => [],
    enter: (wished) => wished ?? 'current',
  });

function openRules() {
  approvalAnalytics.openRules();
  openDrawer('vandrel.app.approvals.drawers.approvalRulesSummaryDrawer', {});
}

export const ApprovalsPage = observer(function ApprovalsPage() {
  const steps = useController(approvalSteps);
  const { rules } = useRights({ rules: approvalRulesRight });
  return (
    <>
      <QelUnifiedHeader
        titleKey="approvals.title"
        breadcrumb={<QelBackLink />}
        actions={rules.visible && <QelButton text="approvals.rules" onClick={openRules} />}
      />
      <QelTabs
        label="approvals.tabs"
        tabs={tabs}
        value={steps.place.step ?? steps.currentStep?.id}
        onChange={(id) => void steps.open(undefined, id)}
      >
        <QelSteps steps={steps} />
      </QelTabs>
    </>
  );
});
