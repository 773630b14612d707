import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { rowAssignmentKinds } from '../assignments/assignment-text';
import type { Key as ChargeKey } from '../assignments/texts/en';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { AddLine } from './add-line';
import type { CheckBlockController } from './check-block-controller';
import type { PayeeRowController } from './payee-row-controller';
import type { Key } from './texts/en';

/** The calculated figures of a check. */
const results = [
  { name: 'grossAmount', label: 'payroll.entry.gross' },
  { name: 'taxAmount', label: 'payroll.entry.taxes' },
  { name: 'deductionAmount', label: 'payroll.entry.deductions' },
  { name: 'netPayAmount', label: 'payroll.entry.net' },
] as const satisfies readonly { name: string; label: Key }[];

/** The bottom of an expanded check: the calculated figures and further actions. */
export const CheckFoot = observer(function CheckFoot({
  block,
  row,
}: {
  block: CheckBlockController;
  row: PayeeRowController;
}) {
  const text = useText<Key>();
  const { check } = block;
  const canAddLines = block.enableEditState && !check.payee.isVendor;
  const canAssign = !check.payee.isVendor && rowAssignmentKinds().length > 0;
  return (
    <div className="payroll-check-foot">
      {block.hasResults && (
        <dl>
          {results.map(
            ({ name, label }) =>
              check[name] && (
                <div key={name}>
                  <dt>{text(label)}</dt>
                  <dd>{qelBigDecimalToCurrency(check[name])}</dd>
                </div>
              ),
          )}
        </dl>
      )}
      {canAddLines && <AddLine block={block} kind="earning" />}
      {canAddLines && <AddLine block={block} kind="deduction" />}
      {block.enableEditState && (
        <Action text="payroll.entry.addCheck" onClick={() => void row.addCheck()} />
      )}
      {canAssign && (
        <Action
          text="payroll.charge.edit"
          onClick={() => void inject(PayrollDrawerHelper).openAssignmentsDrawer({ check })}
        />
      )}
      {row.canOpenCheckDetailsDrawer && (
        <Action
          text="payroll.entry.details"
          onClick={() => void row.openCheckDetailsDrawer(check)}
        />
      )}
      {check.isUIDirty() && (
        <Action text="payroll.entry.discard" onClick={() => void block.discard()} />
      )}
      {block.canDelete && (
        <Action text="payroll.entry.delete" onClick={() => void block.delete()} />
      )}
    </div>
  );
});

const Action = ({ text, onClick }: { text: Key | ChargeKey; onClick(): void }) => (
  <QelButton kind="tertiary" size="small" text={text} onClick={onClick} />
);
