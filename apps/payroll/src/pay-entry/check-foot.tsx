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

const results = [
  ['gross', 'grossAmount'],
  ['taxes', 'taxAmount'],
  ['deductions', 'deductionAmount'],
  ['net', 'netPayAmount'],
] as const;
const addable = ['earning', 'deduction'] as const;

/** The bottom of an expanded check: the calculated figures and further actions. */
export const CheckFoot = observer(function CheckFoot({ block, row }: { block: CheckBlockController; row: PayeeRowController }) {
  const text = useText<Key>();
  const { check } = block;
  return (
    <div className="payroll-check-foot">
      {block.hasResults && (
        <dl>
          {results.map(
            ([label, name]) =>
              check[name] && (
                <div key={name}>
                  <dt>{text(`payroll.entry.${label}`)}</dt>
                  <dd>{qelBigDecimalToCurrency(check[name])}</dd>
                </div>
              ),
          )}
        </dl>
      )}
      {block.enableEditState && !check.payee.isVendor && addable.map((kind) => <AddLine key={kind} block={block} kind={kind} />)}
      {block.enableEditState && <Action text="payroll.entry.addCheck" onClick={() => void row.addCheck()} />}
      {!check.payee.isVendor && rowAssignmentKinds().length > 0 && (
        <Action text="payroll.charge.edit" onClick={() => void inject(PayrollDrawerHelper).openAssignmentsDrawer({ check })} />
      )}
      {row.canOpenCheckDetailsDrawer && <Action text="payroll.entry.details" onClick={() => void row.openCheckDetailsDrawer(check)} />}
      {check.isUIDirty() && <Action text="payroll.entry.discard" onClick={() => void block.discard()} />}
      {block.canDelete && <Action text="payroll.entry.delete" onClick={() => void block.delete()} />}
    </div>
  );
});

const Action = ({ text, onClick }: { text: Key | ChargeKey; onClick(): void }) => (
  <QelButton kind="tertiary" size="small" text={text} onClick={onClick} />
);
