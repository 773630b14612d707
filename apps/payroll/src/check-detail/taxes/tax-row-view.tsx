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
  isOpen,
  isVoidWithAmount,
  type MethodChoice,
  type TaxFigureKind,
  taxFigureKinds,
  usualAddition,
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
  const addition = (form: TaxFigureKind) => {
    const name = additionFieldOf(form);
    const standing = usualAddition(form, tax, setting);
    if (row.isAdding(form)) {
      return (
        <TaxField
          key={name}
          tax={tax}
          name={name}
          autoId={autoId}
          autoFocus={tax[name] === undefined}
          readOnly={!isOpen(tax, setting)}
          onChange={(entry) => row.enterAddition(form, entry)}
          onLeave={() => row.leaveAddition(form)}
        />
      );
    }
    if (!standing) return null;
    return (
      <small key={name}>
        {form === 'amount'
          ? text('payroll.tax.standingAmount', qelBigDecimalToCurrency(standing))
          : text('payroll.tax.standingPercent', figureText(standing))}
      </small>
    );
  };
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
      {usualFigureKinds(tax, setting).map((form) => (
        <small key={form}>
          {form === 'amount' ? qelBigDecimalToCurrency(tax.amount) : `${figureText(tax.percent)}%`}
        </small>
      ))}
      {taxFigureKinds.map(addition)}
      <span className="payroll-tax-taken">
        {isKnown ? <Money amount={tax.taxAmount} /> : <span aria-hidden="true">–</span>}
      </span>
      <span className="payroll-tax-menu">
        {row.hasMenu && <Menu row={row} cards={cards} autoId={autoId} />}
      </span>
    </li>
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
  const state =
    tax.reciprocalState ||
    (tax.metPeriodToDateMaximum && text('payroll.tax.maxWithheld')) ||
    (tax.exempt && text('payroll.tax.notWithheld')) ||
    (tax.doNotWithhold && text('payroll.tax.blocked'));
  if (state || choices.length < 2 || isMethodLocked(tax, setting)) {
    // True if the tax can only be a typed amount, so there is no method to choose.
    const isPlain =
      (setting.check.getIsManual() && isCustomEditable(tax, setting)) ||
      isVoidWithAmount(tax, setting);
    return (
      <span className="payroll-tax-method" data-fixed>
        {state || (selected && !isPlain && labelOf(selected))}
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
  const change = (form: TaxFigureKind) => {
    const isAdding = row.isAdding(form);
    cards.trackAddition(tax, form, !isAdding);
    if (isAdding) row.removeAddition(form);
    else row.add(form);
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
        .filter((form) => row.canAdd(form))
        .map((form) => (
          <QelFlyoutRow
            key={form}
            text={`payroll.tax.${row.isAdding(form) ? 'remove' : 'add'}.${form}` satisfies Key}
            onClick={() => change(form)}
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
