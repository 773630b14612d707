import { useController } from '@vandrel/framework/controller';
import { QelLocalize } from '@vandrel/framework/kit/localize';
import { useText } from '@vandrel/framework/locale';
import { messageStatusOf } from '@vandrel/framework/messages';
import { observer } from 'mobx-react-lite';
import { useId, useRef, useState } from 'react';
import { FieldNoteContext } from '../figure-field/figure-field';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import { checkName } from '../services/check-name';
import { CheckBlockController } from './check-block-controller';
import { CheckFoot } from './check-foot';
import { CheckLine, VendorLine } from './check-line';
import { noteIdOf, useCheckNote } from './check-note';
import { Status } from './check-status';
import { ConflictChoice } from './conflict-choice';
import { useFocusOnAddedLine } from './fields';
import type { PayeeRowController } from './payee-row-controller';
import type { Key } from './texts/en';

interface BlockProps {
  check: PayrollCheck;
  row: PayeeRowController;
  isOpen: boolean;
}

/**
 * The pay on one check. Collapsed, it shows the main figures; expanded, everything that can be
 * entered.
 */
export const CheckBlock = observer(function CheckBlock({ check, row, isOpen }: BlockProps) {
  const text = useText<Key>();
  const block = useController(() => new CheckBlockController(check, row.layout));
  const id = useId();
  const note = useCheckNote(id, block.messages);
  const place = useRef<HTMLDivElement>(null);
  useFocusOnAddedLine(place, block.addedLine?.correlationId);
  /** A line that the user empties stays visible until they leave it. */
  const [focusedLine, setFocusedLine] = useState<PayComponent>();
  const { mainLines } = block;
  const earnings = isOpen
    ? block.lines
    : block.lines.filter((line) => line === focusedLine || mainLines.includes(line));
  const lines = [...earnings, ...block.deductionsOf(isOpen)];
  const status = <Status status={block.status} />;
  return (
    <div ref={place} className="payroll-check" data-id={check.id.correlationId}>
      {row.payee.checks!.length > 1 && <h3>{checkName(check)}</h3>}
      {check.payee.isVendor && <VendorLine block={block} status={status} />}
      <FieldNoteContext value={note}>
        {lines.map((line, index) => (
          <CheckLine
            key={line.correlationId}
            block={block}
            line={line}
            isOpen={isOpen}
            isAside={!isOpen && block.isAside(line)}
            status={index === 0 && status}
            note={line.kind === 'deduction' && <small>{text('payroll.entry.deduction')}</small>}
            onFocus={() => setFocusedLine(line)}
          />
        ))}
      </FieldNoteContext>
      {block.messages.map((message, index) => (
        <p
          key={message.messageText}
          id={noteIdOf(id, index)}
          className="payroll-check-message"
          data-quiet={messageStatusOf(message) === 'INFORMATION' || undefined}
        >
          <QelLocalize text={message.messageText} />
        </p>
      ))}
      <ConflictChoice check={check} />
      {isOpen && <CheckFoot block={block} row={row} />}
    </div>
  );
});
