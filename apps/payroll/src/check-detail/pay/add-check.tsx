import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { observer } from 'mobx-react-lite';
import type { CheckDetailController } from '../check-detail-controller';
import { AddCheckController } from './add-check-controller';
import { autoId } from './pay-lines-controller';

export const AddCheck = observer(function AddCheck({
  details,
}: {
  details: CheckDetailController;
}) {
  const checks = useController(() => new AddCheckController(details));
  if (!checks.canAdd) return null;
  const row = (name: string, add: () => Promise<void>) => (
    <QelFlyoutRow
      key={name}
      text={`payroll.pay.addCheck.${name}`}
      autoId={`${autoId}.addCheck.${name}`}
      onClick={() => void add()}
    />
  );
  return (
    <QelFlyout
      autoId={`${autoId}.addCheck`}
      header="payroll.pay.addCheck"
      launcher={
        <QelButton
          kind="tertiary"
          size="small"
          icon="cross-plus"
          text="payroll.pay.addCheck"
          loading={checks.adding.isRunning}
        />
      }
    >
      {row('REGULAR', checks.addRegularCheck)}
      {checks.kinds.map((kind) => row(kind, () => checks.addPreCalcCheck(kind)))}
      {checks.hasTemplates && row('template', checks.openTemplates)}
    </QelFlyout>
  );
});
