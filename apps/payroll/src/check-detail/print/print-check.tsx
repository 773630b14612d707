import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { PayrollCheck } from '../../model/payroll-check';
import { PrintCheckController } from './print-check-controller';
import { getPrintOutputDisplay } from './print-rules';
import type { Key } from './texts/en';
import { WaitingDocument } from './waiting-document';

const autoId = 'vandrel.app.payroll.drawer.checkDetail.print';

/**
 * Shows how the check is delivered, and prints it if the company prints its own checks. Render it
 * with the check as its `key`.
 */
export const PrintCheck = observer(function PrintCheck({ check }: { check: PayrollCheck }) {
  const text = useText<Key>();
  const print = useController(() => new PrintCheckController(check));
  const { canPrint, document, isPrintOptionDisabled } = print;
  const output = getPrintOutputDisplay(check);
  if (!output && !canPrint) return null;
  const printText = () => {
    if (check.locallyPrintedIndicator) return 'payroll.print.again';
    return check.isUIDirty() ? 'payroll.print.saveAndPrint' : 'payroll.print.print';
  };
  return (
    <QelCard
      header="payroll.print.title"
      description={
        output && `${text('payroll.print.output')}${text(`payroll.print.output.${output}`)}`
      }
      autoId={autoId}
      headerActions={
        canPrint && (
          <QelButton
            size="small"
            icon="print-printer"
            text={printText()}
            autoId={`${autoId}.print`}
            loading={print.printing.isRunning}
            disabled={
              isPrintOptionDisabled ||
              check.invalidDateError ||
              (check.isNewCheck() && !check.isUIDirty())
            }
            onClick={() => void print.onPrintCheck()}
          />
        )
      }
    >
      {print.shouldDisplaySolvettaMessage && <p>{text('payroll.print.solvetta')}</p>}
      {canPrint && isPrintOptionDisabled && <p>{text('payroll.print.earlierFirst')}</p>}
      {document && <WaitingDocument onOpen={() => void print.open(document)} />}
    </QelCard>
  );
});
