import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import type { DepositLine } from '../model/deposit-line';
import type { PayrollCheck } from '../model/payroll-check';
import type { CheckDetailController } from './check-detail-controller';
import { CheckPartField } from './check-part-field';
import type { Key } from './texts/en';

interface DepositsProps {
  check: PayrollCheck;
  details: CheckDetailController;
}

const autoId = 'vandrel.app.payroll.drawer.checkDetail.deposits';

/** The amount that each account gets. The rest of the net pay is paid by paper check. */
export const Deposits = observer(function Deposits({ check, details }: DepositsProps) {
  const text = useText<Key>();
  const { payrollSecurity: security, isPayMasked } = details.state;
  const isEditable =
    details.isEditable &&
    !isPayMasked &&
    security?.isEnabled(security.directDepositPermissions) === true;
  return (
    <ul className="payroll-check-deposits">
      {check.depositInstructions.map((line, index) => (
        <li key={index}>
          {isEditable ? (
            <DepositField line={line} autoId={`${autoId}.${index}`} />
          ) : (
            <DepositFigure line={line} />
          )}
          <span>
            {text('payroll.check.depositTo')} {line.name}
          </span>
        </li>
      ))}
    </ul>
  );
});

const labels = {
  depositAmount: 'qel.payroll.app.drawer.directDepositAmount',
  depositPercent: 'qel.payroll.app.drawer.directDepositPercent',
} as const;

function DepositField({ line, autoId }: { line: DepositLine; autoId: string }) {
  const text = useText<Key>();
  return (
    <>
      <CheckPartField
        part={line}
        name={line.kind}
        label={text(labels[line.kind])}
        autoId={autoId}
        missing={text('payroll.check.depositMissing')}
        onChange={(entry) => line.enter(line.kind, entry)}
      />
      <span aria-hidden="true">{text(`payroll.check.${line.kind}`)}</span>
    </>
  );
}

const DepositFigure = observer(function DepositFigure({ line }: { line: DepositLine }) {
  if (line.kind === 'depositAmount') return <Money amount={line.depositAmount} />;
  return `${figureText(line.depositPercent)}%`;
});
