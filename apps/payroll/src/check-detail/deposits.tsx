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
  const fieldOf = (line: DepositLine, at: number) => (
    <CheckPartField
      part={line}
      name={line.kind}
      label={text(
        `qel.payroll.app.drawer.${line.kind === 'depositAmount' ? 'directDepositAmount' : 'directDepositPercent'}`,
      )}
      autoId={`${autoId}.${at}`}
      missing={text('payroll.check.depositMissing')}
      onChange={(entry) => line.enter(line.kind, entry)}
    />
  );
  return (
    <ul className="payroll-check-deposits">
      {check.depositInstructions.map((line, index) => (
        <li key={index}>
          {isEditable ? (
            <>
              {fieldOf(line, index)}
              <span aria-hidden="true">{text(`payroll.check.${line.kind}`)}</span>
            </>
          ) : line.kind === 'depositAmount' ? (
            <Money amount={line.depositAmount} />
          ) : (
            `${figureText(line.depositPercent)}%`
          )}
          <span>
            {text('payroll.check.depositTo')} {line.name}
          </span>
        </li>
      ))}
    </ul>
  );
});
