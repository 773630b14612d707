import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { payrollDrawer } from '../services/payroll-drawer-helper';
import { PayrollState } from '../state/payroll-state';
import type { AssignmentsContext } from './drawer-contexts';
import { RowFields } from './row-fields';
import type { Key } from './texts/en';

/** Everything that the pay on one check is charged to. What is chosen stands on the check, and is saved with it. */
export const AssignmentsDrawer = observer(function AssignmentsDrawer() {
  const text = useText<Key>();
  const { check } = useController(() => new DrawerBase<AssignmentsContext>()).context ?? {};
  const name = check?.item.getFullNameV2(true);
  return (
    <DrawerFrame title={text('payroll.charge.edit')} subtitle={name}>
      {check?.payComponents.some((line) => line.kind !== 'deduction') ? (
        <RowFields
          key={check.id.correlationId}
          check={check}
          isEditable={inject(PayrollState).isEditable(check)}
          autoId={payrollDrawer('assignments')}
          hasLines
        />
      ) : (
        <QelEmptyStateMessage title="payroll.charge.nothing" />
      )}
    </DrawerFrame>
  );
});
