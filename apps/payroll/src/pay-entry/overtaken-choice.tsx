import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { upperFirst } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { DepositLine } from '../model/deposit-line';
import type { OvertakenFigure } from '../model/overtaken';
import { isCharge, type PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import { Withholding } from '../model/withholding';
import { CheckUtility } from '../services/check-utility';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { columnOf } from './columns';
import { fieldToFill, goTo } from './fields';
import type { Key } from './texts/en';

interface ChoiceProps {
  check: PayrollCheck;
  /** Tells what cannot be saved. */
  m3HandlerId?: string;
  /** Brings the focus back to where the user was; left out, to the first field of the check. */
  onChosen?(): void;
}

function labelOf(part: OvertakenFigure['part'], name: string): string {
  if (part instanceof DepositLine) return `qel.payroll.app.drawer.direct${upperFirst(name)}`;
  if (part instanceof Withholding) return `payroll.tax.${name}`;
  if (isCharge(name)) return `payroll.charge.${name}`;
  return name === 'netPayAmount' ? 'payroll.entry.net' : `payroll.entry.${name}`;
}

/** Figures that somebody else has saved since the user opened the check: these stay, or the user's own take their place. */
export const OvertakenChoice = observer(function OvertakenChoice({ check, m3HandlerId, onChosen }: ChoiceProps) {
  const text = useText<Key>();
  const place = useRef<HTMLDivElement>(null);
  const { overtaken } = check;
  if (overtaken.length === 0) return null;
  const figureOf = (name: string, figure: OvertakenFigure['saved']) => {
    if (figure === null) return isCharge(name) ? '—' : '••••••';
    if (figure && 'name' in figure) return figure.name;
    return (figure && name === 'hours' ? inject(PayrollTimeFormatterService).textOf(figure) : figureText(figure)) || '—';
  };
  const say = ({ part, name, saved }: OvertakenFigure) => {
    const about = 'item' in part ? part.item.getFullNameV2() : part.name;
    const label = text(labelOf(part, name) as Key);
    // What hours pay stands in the field of their amount.
    const shown =
      'deleted' in part && name === 'overrideAmount' ? columnOf(name).figureOf(part, check) : (part as PayComponent)[name as 'amount'];
    const own = figureOf(name, shown);
    return 'deleted' in part && part.deleted
      ? text('payroll.overtaken.removed', about, label, figureOf(name, saved))
      : text('payroll.overtaken.figure', about, label, figureOf(name, saved), own);
  };
  const choose = (keepsOwn: boolean) => {
    if (onChosen) onChosen();
    else goTo(fieldToFill(place.current?.closest('.payroll-check, .payroll-check-shown')));
    void inject(CheckUtility).settleOvertaken(check, keepsOwn, { m3HandlerId, isOnCheck: true });
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: it holds no fields.
    <div ref={place} role="group" aria-label={overtaken.map(say).join(' ')} className="payroll-overtaken">
      {overtaken.map((one) => (
        <p key={`${'deleted' in one.part ? one.part.correlationId : 'item' in one.part || one.part.name} ${one.name}`}>{say(one)}</p>
      ))}
      <QelButton size="small" text="payroll.overtaken.keep" onClick={() => choose(false)} />
      <QelButton size="small" text="payroll.overtaken.replace" onClick={() => choose(true)} />
    </div>
  );
});
