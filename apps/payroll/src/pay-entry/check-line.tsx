import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { figureText } from '../figures/figure-text';
import { Secret } from '../figures/secret';
import type { PayComponent } from '../model/pay-component';
import type { Cell, CheckBlockController } from './check-block-controller';
import { EntryField } from './entry-field';
import type { Key } from './texts/en';

interface LineProps {
  block: CheckBlockController;
  line: PayComponent;
  isOpen: boolean;
  /** The status of the check, on its first line only. */
  status: ReactNode;
  /** Somebody is in one of its fields. */
  onFocus(): void;
}

/** One earning of a check. */
export const CheckLine = observer(function CheckLine({ block, line, isOpen, status, onFocus }: LineProps) {
  const text = useText<Key>();
  const { quantity, rate, amount } = block.cellsOf(line, isOpen);
  return (
    <div className="payroll-line" data-id={line.correlationId}>
      <span className="payroll-line-name">
        {line.name}
        {isOpen && block.canRemove(line) && (
          <ZrtButton
            data-variant="compact-nobg"
            aria-label={text('payroll.entry.remove', line.name)}
            onClick={() => block.check.removePayComponent(line)}
          >
            <QelIcon name="cross-close" />
          </ZrtButton>
        )}
      </span>
      <LineCell block={block} line={line} cell={quantity} onFocus={onFocus} />
      <LineCell block={block} line={line} cell={rate} onFocus={onFocus} />
      <LineCell block={block} line={line} cell={amount} onFocus={onFocus} />
      {status}
    </div>
  );
});

interface CellProps {
  block: CheckBlockController;
  line: PayComponent;
  cell?: Cell;
  onFocus(): void;
}

/** A component of its own, so that only the figure that changes is drawn again. */
const LineCell = observer(function LineCell({ block, line, cell, onFocus }: CellProps) {
  const text = useText<Key>();
  if (!cell) return <Figure text="" />;
  const { name, isField } = cell;
  const value = block.textOf(line, name);
  if (!isField) return <Figure label={text(`payroll.entry.${name}`)} text={value} />;
  const enter = (entry: string) => block.enter(line, name, entry);
  return <EntryField name={name} about={line.name} value={value} fault={line.faultOf(name)} onEnter={enter} onFocus={onFocus} />;
});

/** The line of a vendor, who gets an amount and nothing else. */
export const VendorLine = observer(function VendorLine({ block, status }: { block: CheckBlockController; status: ReactNode }) {
  const text = useText<Key>();
  const { check } = block;
  const { agencyType = '', name = '' } = check.item.agencyInfo ?? {};
  const value = figureText(check.amount);
  return (
    <div className="payroll-line">
      <span className="payroll-line-name">{agencyType}</span>
      <Figure text="" />
      <Figure text="" />
      {block.enableEditState ? (
        <EntryField
          name="amount"
          about={agencyType || name}
          value={value}
          fault={check.faultOf('amount')}
          onEnter={(entry) => block.enterAmount(entry)}
        />
      ) : (
        <Figure label={text('payroll.entry.amount')} text={value} />
      )}
      {status}
    </div>
  );
});

/** Without a text, a dash that screen readers leave out. */
function Figure({ label, text }: { label?: string; text: string }) {
  return (
    <span className="payroll-figure" data-empty={text ? undefined : ''}>
      {text && label && <span className="payroll-figure-label">{label}</span>}
      {text ? <Secret text={text} /> : <span aria-hidden="true">—</span>}
    </span>
  );
}
