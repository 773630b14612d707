import '../health.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { rightCodes, useRights } from '@vandrel/framework/rights';
import { ZrtAiStars } from '@vandrel/zarnet/react/ai-stars';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { HealthFlow } from '../flow';
import { HealthHeader } from '../health-header';
import { IssueQueueCards } from '../issue-queue-cards';
import type { Key } from '../texts/en';
import { missingPayRatesController } from './missing-pay-rates-issue';
import { PayRateForm } from './pay-rate-form';
import { showPayRateHelp } from './pay-rate-help';

/** Asks for the pay rates of employees who have none. Their hours can't be paid without one. */
export const MissingPayRates = observer(function MissingPayRates() {
  const text = useText<Key>();
  const flow = useController(() => new HealthFlow());
  const issue = useController(() => missingPayRatesController(flow));
  const { pay } = useRights(rightCodes);
  return (
    <div className="health">
      <HealthHeader flow={flow} title="health.rates.title" />
      <QelLoad load={issue.queue}>
        {(queue) => {
          if (queue.items.length === 0)
            return <QelEmptyStateMessage icon="notification-checked" title="health.rates.none" />;
          if (!pay.isEnabled) {
            return (
              <QelEmptyStateMessage
                icon="lock-locked"
                title="health.noAccessDialog.title"
                description="health.rates.closed"
              />
            );
          }
          return (
            <>
              <IssueQueueCards
                queue={queue}
                statusText={(status) => `health.rates.status.${status}`}
              >
                {(item) => (
                  <PayRateForm
                    caid={issue.caid}
                    item={item}
                    onSettled={(status) => queue.settle(item.id, status)}
                  />
                )}
              </IssueQueueCards>
              {queue.items.some(({ recommendation }) => recommendation) && (
                <QelAlert status="INFORMATION" text="health.rates.aiNotification.description">
                  <strong slot="caption" className="health-ai">
                    <ZrtAiStars /> {text('health.rates.aiNotification.title')}
                  </strong>
                  <ZrtButton data-variant="inline" onClick={showPayRateHelp}>
                    {text('health.rates.howItWorks')}
                  </ZrtButton>
                </QelAlert>
              )}
            </>
          );
        }}
      </QelLoad>
    </div>
  );
});
