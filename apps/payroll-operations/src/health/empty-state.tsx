import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { observer } from 'mobx-react-lite';
import { exitsFor } from './exits';
import type { HealthFlow } from './flow';
import type { Key } from './texts/en';

export const EmptyState = observer(function EmptyState({ flow }: { flow: HealthFlow }) {
  const text = useText<Key>();
  const exits = exitsFor(flow.source, isStaff());
  const buttons = {
    dashboard: { text: 'health.emptyState.goToDashboardLabel', run: flow.openDashboard },
    payroll: {
      text: flow.isFromPayroll ? 'health.continuePayroll' : 'health.emptyState.startPayrollLabel',
      run: flow.openPayroll,
    },
  };
  return (
    <div className="qel-empty-state">
      <QelIcon name="notification-checked" />
      <h2>{text('health.emptyState.title')}</h2>
      <p>{text('health.emptyState.description')}</p>
      <div className="health-actions">
        {exits.map((exit) => (
          <QelButton
            key={exit}
            kind={exit === exits.at(-1) ? 'primary' : 'secondary'}
            text={buttons[exit].text}
            onClick={buttons[exit].run}
          />
        ))}
      </div>
    </div>
  );
});
