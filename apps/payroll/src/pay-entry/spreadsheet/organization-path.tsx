import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { AssignmentReference } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { observer } from 'mobx-react-lite';
import { PayrollState } from '../../state/payroll-state';
import type { Key } from './texts/en';

async function loadPath(organizationId: string): Promise<string> {
  const { clientId } = inject(PayrollState).key;
  const [found] = await payrollService.organization({ clientId, organizationId });
  const { path, name } = found!;
  return path ? `${path} / ${name}` : name;
}

/** The path to a payee's department. Shown while their name has the focus. */
export const OrganizationPath = observer(function OrganizationPath({
  of,
}: {
  of: AssignmentReference;
}) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => loadPath(of.id)));
  return (
    <p className="payroll-sheet-path" role="status">
      {load.state === 'failed' ? text('payroll.sheet.noPath') : load.value}
    </p>
  );
});
