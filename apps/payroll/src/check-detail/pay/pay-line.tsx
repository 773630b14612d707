import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import type { PayComponent } from '../../model/pay-component';
import { CheckLine } from '../../pay-entry/check-line';
import { isAmountCalculated } from '../../pay-entry/columns';
import { EntryField } from '../../pay-entry/entry-field';
import type { Key as EntryKey } from '../../pay-entry/texts/en';
import {
  type AdditionalCell,
  getArrears,
  getPayComponentAdditionalRateAmount,
  getPayComponentOvertimeFactor,
  lineDescriptionOf,
} from './descriptions';
import type { PayLinesController } from './pay-lines-controller';
import type { Key } from './texts/en';

interface LineProps {
  pay: PayLinesController;
  line: PayComponent;
}

export const PayLine = observer(function PayLine({ pay, line }: LineProps) {
  const text = useText<Key>();
  const additionalCells = [
    getPayComponentAdditionalRateAmount(line),
    line.hasEntry && getPayComponentOvertimeFactor(line),
    getArrears(line),
  ].filter((cell): cell is AdditionalCell => Boolean(cell));
  const note = (
    <>
      {pay.canSkip(line) && (
        <IconButton
          icon={line.blocked ? 'time-repeat' : 'cross-close'}
          label={text(
            line.blocked ? 'payroll.pay.takeAfterAll' : 'payroll.pay.leaveOut',
            line.name,
          )}
          onClick={() => pay.toggleSkipped(line)}
        />
      )}
      {line.blocked ? (
        <small>{text('payroll.pay.leftOut')}</small>
      ) : (
        <Description pay={pay} line={line} />
      )}
    </>
  );
  return (
    <>
      <CheckLine block={pay} line={line} isOpen note={note} />
      {!line.blocked &&
        additionalCells.map((cell) => (
          <AdditionalFigure key={cell.name} pay={pay} line={line} cell={cell} />
        ))}
    </>
  );
});

/** Describes the rate of a line. Hidden if it would only repeat the figure next to it. */
const Description = observer(function Description({ pay, line }: LineProps) {
  const text = useText<Key | EntryKey>();
  if (line.hasHidden) return null;
  const worker = line.isNewPayComp() ? undefined : pay.check.getWorker();
  const description = lineDescriptionOf(line, worker);
  if (!description) return null;
  const { payRateLabel: label, payRate, per, modifiers } = description;
  if (payRate && isAmountCalculated(line) && pay.check.isUIDirty()) return null;

  const fieldName = per ? 'overrideRate' : 'overrideAmount';
  const isShownInField = !payRate || pay.textOf(line, fieldName) === payRate;
  const figure = () => {
    if (isShownInField) return '';
    return per ? text(`payroll.line.${per}`, `$${payRate}`) : `$${payRate}`;
  };
  const isUsual =
    ['rate', 'calcRate', 'amount', 'calcAmount'].includes(label) ||
    (label === 'customAmount' && !line.recurring);
  // If the figure is in the field next to the text, only exceptions need a label.
  const hasLabel = !isShownInField || !isUsual;
  // As soon as the line has an entry, the factor has its own field.
  const shownModifiers = modifiers.filter(
    (modifier) => modifier.label !== 'overtimeFactor' || !line.hasEntry,
  );
  const texts = [
    hasLabel && `${text(`payroll.line.${label}`)} ${figure()}`.trim(),
    ...shownModifiers.map((modifier) => text(`payroll.line.${modifier.label}`, modifier.value)),
  ].filter(Boolean);
  return texts.length > 0 && <small>{texts.join(' · ')}</small>;
});

/** An additional figure of a line, below the line itself. */
const AdditionalFigure = observer(function AdditionalFigure({
  pay,
  line,
  cell: { name, figure, showEditor },
}: LineProps & { cell: AdditionalCell }) {
  const text = useText<EntryKey>();
  if (line.hasHidden) return null;
  const label = text(`payroll.entry.${name}`);
  const isField = showEditor && pay.mayEnterPay;
  return (
    <div className="payroll-line" data-more>
      <span className="payroll-line-name" aria-hidden={isField || undefined}>
        {label}
        {name === 'shortfallCollectionAmount' && (
          <small>{text('payroll.entry.owed', figureText(line.arrearsBalance))}</small>
        )}
      </span>
      {isField ? (
        <EntryField
          name={name}
          about={line.name}
          value={figureText(figure)}
          fault={line.faultOf(name)}
          limits={line.limitsOf(name)}
          autoId={pay.autoIdOf(line, name)}
          labelAutoId={pay.autoIdOf(line, name, 'Indicator')}
          onChange={(entry) => pay.enterAdditionalFigure(line, name, entry)}
        />
      ) : (
        <span className="payroll-figure">{figureText(figure)}</span>
      )}
    </div>
  );
});
