import './print.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelField } from '@vandrel/framework/kit/field';
import { QelList } from '@vandrel/framework/kit/list';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import type { PayPeriod } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import type { Key as PayrollKey } from '../../texts/en';
import {
  autoId,
  PrintListController,
  type PrintListTab,
  printListMessageArea,
  vendorChecks,
  workerChecks,
} from './print-list-controller';
import type { PrintedPayeeKind } from './print-services';
import type { Key } from './texts/en';
import { WaitingDocument } from './waiting-document';

const tabs = [
  { id: 'active', text: 'payroll.printList.active', autoId: `${autoId}.active` },
  { id: 'history', text: 'payroll.printList.history', autoId: `${autoId}.history` },
] as const satisfies readonly { id: PrintListTab; text: Key; autoId: string }[];

export const PrintListDrawer = observer(function PrintListDrawer() {
  const print = useController(() => new PrintListController());
  const { document, tab } = print;
  return (
    <DrawerFrame title="payroll.printList.title">
      <div className="payroll-print-list">
        <QelMessages id={printListMessageArea} />
        {document && <WaitingDocument onOpen={() => void print.openDocument(document)} />}
        <QelTabs label="payroll.printList.title" tabs={tabs} value={tab} onChange={print.showTab}>
          {tab === 'history' && <Payrolls print={print} />}
          {print.payPeriod && (
            <>
              <Checks key={`${tab} workers`} print={print} payeeKind="workers" />
              {(print.hasVendors || !print.isActive) && (
                <Checks key={`${tab} vendors`} print={print} payeeKind="vendors" />
              )}
            </>
          )}
        </QelTabs>
      </div>
    </DrawerFrame>
  );
});

const Payrolls = observer(function Payrolls({ print }: { print: PrintListController }) {
  const text = useText<Key | PayrollKey>();
  const dates = useDates();
  // Several payrolls may have the same dates, so the check date and description are added.
  const nameOf = (payPeriod: PayPeriod) => {
    const { description, checkDate } = payPeriod;
    const checkDateText = checkDate && text('payroll.checkDate', dates.day(checkDate));
    return [dates.period(payPeriod), checkDateText, description].filter(Boolean).join(' · ');
  };
  return (
    <QelLoad load={print.history}>
      {(periods) =>
        periods.length === 0 ? (
          <QelEmptyStateMessage title="payroll.printList.none" />
        ) : (
          <QelField
            name="payroll"
            label="payroll.printList.payroll"
            value={print.payPeriod?.primaryId.entityKey}
            onChange={print.choosePayPeriod}
            options={periods.map((payPeriod) => [payPeriod.primaryId.entityKey, nameOf(payPeriod)])}
          />
        )
      }
    </QelLoad>
  );
});

const Checks = observer(function Checks({
  print,
  payeeKind,
}: {
  print: PrintListController;
  payeeKind: PrintedPayeeKind;
}) {
  const text = useText<Key>();
  const isVendors = payeeKind === 'vendors';
  const checks = useController(() => (isVendors ? vendorChecks(print) : workerChecks(print)));
  const { selected } = checks;
  // Processed payrolls may have paid vendors that the open payroll doesn't have.
  const mayHaveChecks =
    checks.unfilteredTotal > 0 ||
    checks.isFiltered ||
    checks.isTurning ||
    checks.state === 'failed';
  if (isVendors && !print.hasVendors && !mayHaveChecks) return null;
  const header = `payroll.printList.${payeeKind}` satisfies Key;
  const updateList = () => {
    checks.tick(selected, false);
    void checks.reload();
  };
  return (
    <QelCard header={header}>
      <QelList
        list={checks}
        label={header}
        autoId={`${autoId}.${payeeKind}`}
        empty={<QelEmptyStateMessage title="payroll.printList.none" />}
        actions={
          print.canPrint && (
            <QelButton
              size="small"
              icon="print-printer"
              text={
                selected.length === 1
                  ? 'payroll.printList.printOne'
                  : text('payroll.printList.print', selected.length)
              }
              loading={print.printing.isRunning}
              onClick={() => void print.printing.run(selected, payeeKind, updateList)}
            />
          )
        }
      />
    </QelCard>
  );
});
