import './payee-row.css';
import { useController } from '@vandrel/framework/controller';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useEffect, useId, useLayoutEffect, useRef } from 'react';
import type { PayrollPayee } from '../model/payroll-payee';
import { CheckBlock } from './check-block';
import { fieldToFill, focusAndSelect, typeInto, useFocusOnNewCheck, useListMode } from './fields';
import { PayeeIdentity } from './payee-identity';
import { PayeeRowController } from './payee-row-controller';
import { PayeeSummary } from './payee-summary';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import type { Key } from './texts/en';

export const PayeeRow = observer(function PayeeRow({
  payee,
  layout,
}: {
  payee: PayrollPayee;
  layout: PayrollEntryViewComponentMixin;
}) {
  const text = useText<Key>();
  const id = useId();
  const isList = useListMode();
  const row = useController(() => new PayeeRowController(payee, layout));
  const isOpen = layout.selectedPayee === payee;
  const toggle = () => layout.select(isOpen ? undefined : payee);
  /** On a phone, a payee must be expanded before pay can be entered. */
  const openToFill = () => (isOpen ? layout.select(undefined) : void layout.reveal(payee));
  return (
    <fieldset
      aria-labelledby={id}
      className="payroll-payee"
      data-open={isOpen || undefined}
      data-vndlautoid={row.autoid}
    >
      {isList ? (
        <PayeeSummary id={id} row={row} isOpen={isOpen} onClick={openToFill} />
      ) : (
        <PayeeIdentity id={id} row={row} isOpen={isOpen} />
      )}
      {(isOpen || !isList) && <Checks row={row} isOpen={isOpen} />}
      {!isList && (
        <ZrtButton
          className="payroll-payee-toggle"
          data-variant="compact-nobg"
          tabIndex={isOpen ? 0 : -1}
          aria-label={text('payroll.entry.open')}
          aria-expanded={isOpen}
          onClick={toggle}
        >
          <QelIcon name="arrow-line-down" />
        </ZrtButton>
      )}
    </fieldset>
  );
});

const Checks = observer(function Checks({
  row,
  isOpen,
}: {
  row: PayeeRowController;
  isOpen: boolean;
}) {
  const text = useText<Key>();
  const { checks } = row.payee;
  const { hasFailed, isLoading, typedAhead } = row.layout.checksInSight;
  const isAwaited = isLoading || !hasFailed;
  const place = useRef<HTMLDivElement>(null);
  useFocusOnNewCheck(place, checks?.map((check) => check.id.correlationId) ?? []);

  /**
   * True while the temporary field below has the focus. Once the checks are loaded, focus and text
   * move to the real field.
   */
  const hasFocus = useRef(false);
  useLayoutEffect(() => {
    if (!checks) return;
    const field = fieldToFill(place.current);
    const text = typedAhead.get(row.payee);
    typedAhead.delete(row.payee);
    if (field && hasFocus.current) focusAndSelect(field);
    if (field && text) typeInto(field, text);
    // When the user moved on, there was nothing to save yet.
    if (text && !hasFocus.current) row.layout.saveLeftPayee(row.payee);
    hasFocus.current = false;
  }, [checks, typedAhead, row]);
  useEffect(() => () => void row.enterTypedAhead(), [row]);
  return (
    <div ref={place} className="payroll-checks">
      {checks?.map((check) => (
        <CheckBlock key={check.id.correlationId} check={check} row={row} isOpen={isOpen} />
      ))}
      {!checks && (
        // A temporary field until the checks are loaded. The typed text then moves to the first
        // real field.
        <span className="payroll-field payroll-awaited">
          <input
            data-entry="awaited"
            type="text"
            inputMode="decimal"
            enterKeyHint="next"
            autoComplete="off"
            readOnly={!row.layout.payrollState.isOpenForEntry}
            aria-busy={isAwaited}
            aria-label={text(isAwaited ? 'payroll.entry.loading' : 'payroll.entry.notLoaded')}
            defaultValue={typedAhead.get(row.payee)}
            onChange={({ target }) => typedAhead.set(row.payee, target.value)}
            onFocus={() => {
              hasFocus.current = true;
            }}
            onBlur={() => {
              hasFocus.current = false;
            }}
          />
        </span>
      )}
    </div>
  );
});
