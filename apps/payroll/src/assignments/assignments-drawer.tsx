import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { observer } from 'mobx-react-lite';
import { PayrollState } from '../state/payroll-state';
import type { AssignmentsContext } from './drawer-contexts';
import { RowAssignmentFields } from './row-assignment-fields';

/**
 * Edits everything that one check is assigned to. The choices are stored on the check, and saved
 * with it.
 */
export const AssignmentsDrawer = observer(function AssignmentsDrawer() {
  const { check } = useController(() => new DrawerBase<AssignmentsContext>()).context ?? {};
  const name = check?.payee.getFullNameV2({ isFirstNameFirst: true });
  return (
    <DrawerFrame title="payroll.charge.edit" subtitle={name}>
      {check?.payComponents.some((line) => line.kind !== 'deduction') ? (
        <RowAssignmentFields
          key={check.id.correlationId}
          check={check}
          isEditable={inject(PayrollState).isEditable(check)}
          autoId="vandrel.app.payroll.drawer.assignments"
          hasLines
        />
      ) : (
        <QelEmptyStateMessage title="payroll.charge.nothing" />
      )}
    </DrawerFrame>
  );
});
