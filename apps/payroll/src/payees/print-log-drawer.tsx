import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { translator, useText } from '@vandrel/framework/locale';
import { printService } from '@vandrel/payroll/printing';
import type { PrintLogRecord } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { canPrintChecks } from '../check-detail/print/print-rules';
import { PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const autoId = 'vandrel.app.payroll.drawer.printLog';

interface CellProps {
  row: PrintLogRecord;
}

function PrintedAtCell({ row: { printedAt } }: CellProps) {
  const dates = useDates();
  return dates.moment(printedAt, 'medium');
}

/** Opens the printed document. Users who may not see pay can't open it. */
const DocumentCell = observer(function DocumentCell({
  row: { fileName, payeeNames = [] },
}: CellProps) {
  const text = useText<Key>();
  const opening = useAction(printService.getOnsiteChecksPDF);
  const state = inject(PayrollState);
  const payPeriodGUID = state.selectedPayPeriod?.payPeriodGUID;
  if (!canPrintChecks(state) || !payPeriodGUID) return null;
  const { clientId } = state.key;
  const open = () => void opening.run({ clientId, payPeriodGUID, fileName });
  return (
    <QelButton size="small" loading={opening.isRunning} autoId={`${autoId}.open`} onClick={open}>
      {text('payroll.payees.log.open')}
      <span className="sr-only"> {payeeNames.join(', ')}</span>
    </QelButton>
  );
});

const printLog = () =>
  list<PrintLogRecord>()({
    key: ({ fileName }) => fileName,
    subject: () => inject(PayrollState).key,
    load: (key) => printService.printLog(key),
    columns: {
      payees: {
        text: 'payroll.payees.log.payees',
        value: ({ payeeNames = [] }) => payeeNames.join(', '),
        search: true,
      },
      printedAt: { text: 'payroll.payees.log.printedAt', draw: PrintedAtCell, sort: 'desc' },
      printedBy: {
        text: 'payroll.payees.log.printedBy',
        // The drawer has no room for column headings, so the text includes its label.
        value: ({ printedBy }) => (printedBy ? textOf('payroll.payees.log.by', printedBy) : ''),
        search: true,
      },
      document: { text: '', draw: DocumentCell, align: 'end' },
    },
    sortedBy: 'printedAt',
    size: 25,
  });

export const PrintLogDrawer = observer(function PrintLogDrawer() {
  const log = useController(printLog);
  return (
    <DrawerFrame title="payroll.payees.log" subtitle="payroll.payees.log.text">
      <QelList
        list={log}
        label="payroll.payees.log"
        autoId={autoId}
        empty={<QelEmptyStateMessage title="payroll.payees.log.none" />}
      />
    </DrawerFrame>
  );
});
