import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { observer } from 'mobx-react-lite';
import type { HealthFlow } from './flow';
import type { Key } from './texts/en';
import { waysOn } from './ways-on';

/** Nothing is left to settle. */
export const EmptyState = observer(function EmptyState({ flow }: { flow: HealthFlow }) {
  const text = useText<Key>();
  const ways = waysOn(flow.source, isStaff());
  const actions = {
    dashboard: { text: 'health.emptyState.goToDashboardLabel', run: flow.toDashboard },
    payroll: { text: flow.isFromPayroll ? 'health.continuePayroll' : 'health.emptyState.startPayrollLabel', run: flow.toPayroll },
  };
  return (
    <div className="qel-empty-state">
      <QelIcon name="notification-checked" />
      <h2>{text('health.emptyState.title')}</h2>
      <p>{text('health.emptyState.description')}</p>
      <div className="health-actions">
        {ways.map((way, at) => (
          <QelButton
            key={way}
            kind={at === ways.length - 1 ? 'primary' : 'secondary'}
            text={actions[way].text}
            onClick={actions[way].run}
          />
        ))}
      </div>
    </div>
  );
});
