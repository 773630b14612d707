import './pay.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import type { PayComponentKind } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { type CSSProperties, type ReactNode, useRef } from 'react';
import type { PayComponent } from '../../model/pay-component';
import type { PayrollCheck } from '../../model/payroll-check';
import { AddLine } from '../../pay-entry/add-line';
import { VendorLine } from '../../pay-entry/check-line';
import {
  columnGroups,
  columnOf,
  columnWidths,
  type EntryColumnName,
} from '../../pay-entry/columns';
import { useFocusOnAddedLine } from '../../pay-entry/fields';
import type { Key as EntryKey } from '../../pay-entry/texts/en';
import type { CheckDetailController } from '../check-detail-controller';
import { NetPayCard } from './net-pay-card';
import { PayLine } from './pay-line';
import { autoId, PayLinesController } from './pay-lines-controller';
import type { Key } from './texts/en';

const kinds = ['earning', 'otherItem', 'deduction'] as const;

/** The lines of a check: pay and deductions. Render it with the check as its `key`. */
export const PayLines = observer(function PayLines({
  check,
  details,
}: {
  check: PayrollCheck;
  details: CheckDetailController;
}) {
  const pay = useController(() => new PayLinesController(check, details));
  if (check.payee.isVendor) {
    return (
      <QelCard header="payroll.pay.vendor">
        <Lines pay={pay}>
          <VendorLine block={pay} status={null} />
        </Lines>
      </QelCard>
    );
  }
  return (
    <div className="payroll-pay">
      {check.locallyPrintedIndicator && (
        <QelAlert status="INFORMATION" text="payroll.pay.printed" />
      )}
      {pay.showDirectDepositDeductionWarning && (
        <QelAlert status="WARNING" text="payroll.pay.depositWarning" />
      )}
      {pay.kind && <NetPayCard pay={pay} kind={pay.kind} />}
      {kinds.map((kind) => (
        <Section key={kind} pay={pay} kind={kind} />
      ))}
    </div>
  );
});

/** The lines are disabled while standard pay is requested, because typed values would be lost. */
const Lines = observer(function Lines({
  pay,
  children,
}: {
  pay: PayLinesController;
  children: ReactNode;
}) {
  return (
    <div
      className="payroll-lines"
      style={columnWidths as CSSProperties}
      inert={pay.payStandard.isRunning}
    >
      {children}
    </div>
  );
});

const Section = observer(function Section({
  pay,
  kind,
}: {
  pay: PayLinesController;
  kind: PayComponentKind;
}) {
  const text = useText<Key>();
  const element = useRef<HTMLDivElement>(null);
  const lines = pay.linesOf(kind);
  const addedLine = lines.find((line) => line === pay.addedLine);
  useFocusOnAddedLine(element, addedLine?.correlationId);
  const addLine = pay.showAddPayComponent(kind) && (
    <AddLine
      className="payroll-add"
      autoId={`${autoId}.add.${kind}`}
      block={pay}
      kind={kind}
      disabled={pay.payStandard.isRunning}
    />
  );
  const isEmpty = lines.length === 0;
  if (isEmpty && !addLine) return null;
  const payStandard = kind === 'earning' && pay.hasPayStandard && (
    <QelButton
      kind="tertiary"
      size="small"
      text="payroll.pay.standard"
      autoId={`${autoId}.payStandard`}
      loading={pay.payStandard.isRunning}
      disabled={pay.isPayStandardDisabled}
      onClick={() => void pay.payStandard.run()}
    />
  );
  return (
    <div ref={element}>
      <QelCard
        header={text(`payroll.pay.${kind}`)}
        headerActions={isEmpty ? addLine : payStandard}
        autoId={`${autoId}.${kind}`}
      >
        {!isEmpty && (
          <Lines pay={pay}>
            {kind === 'earning' && <ColumnHeadings lines={lines} />}
            {lines.map((line) => (
              <PayLine key={line.correlationId} pay={pay} line={line} />
            ))}
          </Lines>
        )}
        {!isEmpty && addLine}
      </QelCard>
    </div>
  );
});

/** The column headings. Screen readers skip them, because every field has its own label. */
function ColumnHeadings({ lines }: { lines: readonly PayComponent[] }) {
  const text = useText<EntryKey>();
  const isUsed = (column: readonly EntryColumnName[]) =>
    lines.some((line) => column.some((name) => columnOf(name).appliesTo(line)));
  return (
    <div className="payroll-line payroll-line-heads" aria-hidden="true">
      <span />
      {columnGroups.map((column) => (
        <span key={column[0]} className="payroll-figure">
          {isUsed(column) && text(`payroll.entry.${column[0]!}`)}
        </span>
      ))}
    </div>
  );
}
