import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { figureText, qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { WithholdingRecord } from '@vandrel/payroll/records';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { isNil } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { FigureNames } from '../../model/edited-record';
import type { Withholding } from '../../model/withholding';
import { CheckPartField } from '../check-part-field';
import type { TaxCardsController } from './tax-cards-controller';
import { idOf, TaxRow } from './tax-row';
import {
  additionFieldOf,
  isCustomEditable,
  isMethodLocked,
  isTaxEditable,
  isVoidWithAmount,
  type MethodChoice,
  recurringAdditionOf,
  type TaxFigureKind,
  taxFigureKinds,
  usualFigureKinds,
} from './tax-rules';
import type { Key } from './texts/en';

interface RowProps {
  tax: Withholding;
  cards: TaxCardsController;
  card: TaxRow['setting']['card'];
  autoId: string;
}

/** One tax: its method on this check, its amount, and a menu with further options. */
export const TaxRowView = observer(function TaxRowView({ tax, cards, card, autoId }: RowProps) {
  const text = useText<Key>();
  const [row] = useState(() => new TaxRow(tax, cards.settingOf(card)));
  const { setting, custom } = row;
  const { percentOfEarningsTaxed: taxed } = tax;
  // The service calculates the tax when the check is saved.
  const isKnown = !cards.check.isUIDirty() && tax.taxAmount !== undefined;

  return (
    <li className="payroll-tax" data-vndlautoid={autoId}>
      <span className="payroll-tax-name">
        {tax.name}
        {card === 'state' && setting.stateCount > 1 && tax.allocation && (
          <small>{text('payroll.tax.allocated', figureText(tax.allocation))}</small>
        )}
        {taxed !== undefined && Number(taxed) !== 100 && (
          <small>{text('payroll.tax.earningsTaxed', figureText(taxed))}</small>
        )}
      </span>
      <Method row={row} autoId={autoId} />
      {custom && tax[custom] !== null && (
        <TaxField
          tax={tax}
          name={custom}
          autoId={autoId}
          readOnly={!isCustomEditable(tax, setting)}
          onChange={(entry) => row.enterCustom(custom, entry)}
        />
      )}
      {usualFigureKinds(tax, setting).map((figureKind) => (
        <small key={figureKind}>
          {figureKind === 'amount'
            ? qelBigDecimalToCurrency(tax.amount)
            : `${figureText(tax.percent)}%`}
        </small>
      ))}
      {taxFigureKinds.map((figureKind) => (
        <Addition key={figureKind} row={row} figureKind={figureKind} autoId={autoId} />
      ))}
      <span className="payroll-tax-taken">
        {isKnown ? <Money amount={tax.taxAmount} /> : <span aria-hidden="true">–</span>}
      </span>
      <span className="payroll-tax-menu">
        {row.hasMenu && <Menu row={row} cards={cards} autoId={autoId} />}
      </span>
    </li>
  );
});

interface AdditionProps {
  row: TaxRow;
  figureKind: TaxFigureKind;
  autoId: string;
}

/** What is added to the tax: a field for this check, or the worker's recurring addition. */
const Addition = observer(function Addition({ row, figureKind, autoId }: AdditionProps) {
  const text = useText<Key>();
  const { tax, setting } = row;
  const name = additionFieldOf(figureKind);
  if (row.isAdding(figureKind)) {
    return (
      <TaxField
        tax={tax}
        name={name}
        autoId={autoId}
        autoFocus={tax[name] === undefined}
        readOnly={!isTaxEditable(tax, setting)}
        onChange={(entry) => row.enterAddition(figureKind, entry)}
        onLeave={() => row.leaveAddition(figureKind)}
      />
    );
  }
  const recurring = recurringAdditionOf(figureKind, tax, setting);
  if (!recurring) return null;
  return (
    <small>
      {figureKind === 'amount'
        ? text('payroll.tax.standingAmount', qelBigDecimalToCurrency(recurring))
        : text('payroll.tax.standingPercent', figureText(recurring))}
    </small>
  );
});

const Method = observer(function Method({ row, autoId }: { row: TaxRow; autoId: string }) {
  const text = useText<Key>();
  const { tax, setting, choices, selected } = row;
  const labelOf = ({ type, method: { rate }, custom }: MethodChoice) => {
    if (type === 'OVERRIDE') return text(`payroll.tax.method.${custom!}`);
    const name = text(`payroll.tax.method.${type}`);
    return isNil(rate) ? name : `${name} - ${rate}%`;
  };
  const exemptionText =
    tax.reciprocalState ||
    (tax.metPeriodToDateMaximum && text('payroll.tax.maxWithheld')) ||
    (tax.exempt && text('payroll.tax.notWithheld')) ||
    (tax.doNotWithhold && text('payroll.tax.blocked'));
  if (exemptionText || choices.length < 2 || isMethodLocked(tax, setting)) {
    // True if the tax can only be a typed amount, so there is no method to choose.
    const isTypedAmount =
      (setting.check.getIsManual() && isCustomEditable(tax, setting)) ||
      isVoidWithAmount(tax, setting);
    return (
      <span className="payroll-tax-method" data-fixed>
        {exemptionText || (selected && !isTypedAmount && labelOf(selected))}
      </span>
    );
  }
  return (
    <ZrtInputContainer className="payroll-tax-method">
      <select
        data-vndlautoid={`${autoId}.method`}
        aria-label={text('payroll.tax.method', tax.name)}
        value={selected ? idOf(selected) : ''}
        onChange={({ target }) => row.choose(target.value)}
      >
        {choices.map((choice) => (
          <option key={idOf(choice)} value={idOf(choice)}>
            {labelOf(choice)}
          </option>
        ))}
      </select>
    </ZrtInputContainer>
  );
});

interface FieldProps {
  tax: Withholding;
  name: Extract<
    FigureNames<WithholdingRecord>,
    Key extends `payroll.tax.${infer Name}` ? Name : never
  >;
  autoId?: string;
  autoFocus?: boolean;
  readOnly?: boolean;
  onChange(text: string): void;
  onLeave?(): void;
}

const TaxField = observer(function TaxField({ tax, name, autoId, ...field }: FieldProps) {
  const text = useText<Key>();
  return (
    <CheckPartField
      {...field}
      part={tax}
      name={name}
      label={text(`payroll.tax.${name}`)}
      autoId={autoId && `${autoId}.${name}`}
      missing={
        name === 'amount' || name === 'percent' ? text('payroll.tax.fault.missing') : undefined
      }
    />
  );
});

const Menu = observer(function Menu({
  row,
  cards,
  autoId,
}: {
  row: TaxRow;
  cards: TaxCardsController;
  autoId: string;
}) {
  const text = useText<Key>();
  const { tax, setting } = row;
  const change = (figureKind: TaxFigureKind) => {
    const isAdding = row.isAdding(figureKind);
    cards.trackAddition(tax, figureKind, !isAdding);
    if (isAdding) row.removeAddition(figureKind);
    else row.add(figureKind);
  };
  return (
    <QelFlyout
      autoId={`${autoId}.menu`}
      header={tax.name}
      launcher={<IconButton icon="dots-three" label={text('payroll.tax.menu', tax.name)} />}
    >
      {row.canBlock && (
        <QelFlyoutRow
          text={tax.doNotWithhold ? 'payroll.tax.unblock' : 'payroll.tax.block'}
          onClick={() => row.toggleBlock()}
        />
      )}
      {taxFigureKinds
        .filter((figureKind) => row.canAdd(figureKind))
        .map((figureKind) => (
          <QelFlyoutRow
            key={figureKind}
            text={
              `payroll.tax.${row.isAdding(figureKind) ? 'remove' : 'add'}.${figureKind}` satisfies Key
            }
            onClick={() => change(figureKind)}
          />
        ))}
      {row.canShare && setting.card === 'state' && (
        <QelFlyoutRow text="payroll.tax.toAllocation" onClick={() => cards.openAllocation(tax)} />
      )}
      {row.canShare && setting.card === 'local' && (
        <QelFlyoutRow
          text="payroll.tax.toEarningsTaxed"
          onClick={() => cards.openEarningsTaxed(tax)}
        />
      )}
    </QelFlyout>
  );
});
