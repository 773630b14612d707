import './check-line.css';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { LineAssignments } from '../assignments/assignments-card';
import type { PayComponent } from '../model/pay-component';
import type { CheckEntries } from './check-entries';
import { columnGroups, type EntryColumnName } from './columns';
import { EntryField } from './entry-field';
import { LineDate } from './line-date';
import type { Key } from './texts/en';

interface LineProps {
  block: CheckEntries;
  line: PayComponent;
  isOpen: boolean;
  /** True if typing from payee to payee skips this line. */
  isAside?: boolean;
  /** The status of the check. Only on its first line. */
  status?: ReactNode;
  note?: ReactNode;
  onFocus?(): void;
}

export const CheckLine = observer(function CheckLine({
  block,
  line,
  isOpen,
  isAside,
  status,
  note,
  onFocus,
}: LineProps) {
  const text = useText<Key>();
  return (
    <div className="payroll-line" data-id={line.correlationId} data-aside={isAside || undefined}>
      <span className="payroll-line-name">
        {line.name}
        {isOpen && block.canRemove(line) && (
          <ZrtButton
            data-variant="compact-nobg"
            aria-label={text('payroll.entry.remove', line.name)}
            onClick={() => block.remove(line)}
          >
            <QelIcon name="cross-close" />
          </ZrtButton>
        )}
        {block.hasDate(line) && <LineDate block={block} line={line} />}
        {note}
        {line.memoOnly && <small>{text('payroll.entry.memo')}</small>}
        <LineAssignments check={block.check} line={line} />
      </span>
      {columnGroups.map((column) => (
        <LineCell
          key={column[0]}
          block={block}
          line={line}
          column={column}
          isOpen={isOpen}
          onFocus={onFocus}
        />
      ))}
      {status}
    </div>
  );
});

interface CellProps extends Pick<LineProps, 'block' | 'line' | 'isOpen' | 'onFocus'> {
  column: readonly EntryColumnName[];
}

/** A separate component, so that only the changed figure is rendered again. */
const LineCell = observer(function LineCell({ block, line, column, isOpen, onFocus }: CellProps) {
  const text = useText<Key>();
  const cell = block.cellOf(line, column, isOpen);
  if (!cell) return <Figure text="" />;
  const { name, isField } = cell;
  const value = block.textOf(line, name);
  const fault = line.faultOf(name);
  if (!isField) return <Figure label={text(`payroll.entry.${name}`)} text={value} />;
  return (
    <EntryField
      name={name}
      about={line.name}
      value={value ?? ''}
      entry={fault?.text ?? line[name]?.toString() ?? ''}
      fault={fault}
      autoId={block.autoIdOf(line, name)}
      labelAutoId={block.autoIdOf(line, name, 'Indicator')}
      onChange={(entry) => block.enter(line, name, entry)}
      onFocus={onFocus}
    />
  );
});

export const VendorLine = observer(function VendorLine({
  block,
  status,
}: {
  block: CheckEntries;
  status: ReactNode;
}) {
  const text = useText<Key>();
  const { check } = block;
  const { agencyType, name } = check.payee.agencyInfo ?? {};
  const value = figureText(check.amount);
  const fault = check.faultOf('amount');
  const amount = block.enableEditState ? (
    <EntryField
      key="amount"
      name="amount"
      about={agencyType || name || ''}
      value={value}
      entry={fault?.text ?? check.amount?.toString() ?? ''}
      fault={fault}
      onChange={(entry) => block.enterAmount(entry)}
    />
  ) : (
    <Figure key="amount" label={text('payroll.entry.amount')} text={value} />
  );
  return (
    <div className="payroll-line">
      <span className="payroll-line-name">{agencyType}</span>
      {columnGroups.map((column) =>
        column.includes('overrideAmount') ? amount : <Figure key={column[0]} text="" />,
      )}
      {status}
    </div>
  );
});

/**
 * A read-only figure. An empty text shows a dash that screen readers skip. Null means that the user
 * may not see the value.
 */
function Figure({ label, text: shown }: { label?: string; text: string | null }) {
  const text = shown ?? <HiddenValue />;
  return (
    <span className="payroll-figure" data-empty={text ? undefined : ''}>
      {text && label && <span className="payroll-figure-label">{label}</span>}
      {text || <span aria-hidden="true">—</span>}
    </span>
  );
}
