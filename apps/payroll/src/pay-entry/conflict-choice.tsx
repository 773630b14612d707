import { BigDecimal } from '@vandrel/framework/big-decimal';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type {
  DistributionShare,
  NumberOrText,
  PayComponentRecord,
  WithholdingRecord,
} from '@vandrel/payroll/records';
import { isNil, uniq, upperFirst } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { assignmentText } from '../assignments/assignment-text';
import type { AssignmentKind } from '../assignments/kinds';
import { DepositLine } from '../model/deposit-line';
import type { EditConflict } from '../model/edit-conflicts';
import { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import { isMethodField, keyOf, Withholding } from '../model/withholding';
import { CheckUtility } from '../services/check-utility';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { columnOf } from './columns';
import { fieldToFill, focusAndSelect } from './fields';

interface ChoiceProps {
  check: PayrollCheck;
  /** The id of the message area for failed saves. */
  m3HandlerId?: string;
  /**
   * Moves the focus back to where the user was. Without it, the first field of the check gets the
   * focus.
   */
  onChoose?(): void;
}

const kinds: Partial<Record<string, AssignmentKind>> = {
  organization: 'organization',
  job: 'job',
  laborAssignment: 'laborAssignment',
  shift: 'shift',
  shiftDifferential: 'shift',
  classCode: 'classCode',
  localTaxes: 'local',
  stateWithholdingStates: 'state',
  stateWithholdingsOverriddenIndicator: 'state',
  stateWithholdingsDefaultIndicator: 'state',
};

function labelOf({ part, name }: EditConflict): string {
  if (part instanceof DepositLine) return `qel.payroll.app.drawer.direct${upperFirst(name)}`;
  if (part instanceof Withholding) return `payroll.tax.${isMethodField(name) ? 'taken' : name}`;
  if (name === 'distribution') return 'payroll.spread.title';
  if (kinds[name]) return `payroll.charge.${kinds[name]}`;
  return name === 'netPayAmount' ? 'payroll.entry.net' : `payroll.entry.${name}`;
}

const percentOf = (share: NumberOrText) => `${figureText(bigDecimalOf(share))}%`;

function valueText(name: string, value: unknown): string {
  // The user may not see it.
  if (value === null) return '••••••';
  if (value instanceof BigDecimal)
    return name === 'hours' ? inject(PayrollTimeFormatterService).textOf(value) : figureText(value);
  if (name !== 'distribution') return '—';
  const shares = value as DistributionShare[];
  return shares.map(({ to, percent }) => `${percentOf(percent)} ${to.name}`).join('; ');
}

/**
 * Shows values that another user has saved since the check was opened. The user keeps them, or
 * replaces them with their own.
 */
export const ConflictChoice = observer(function ConflictChoice({
  check,
  m3HandlerId,
  onChoose,
}: ChoiceProps) {
  const text = useText<string>();
  const place = useRef<HTMLDivElement>(null);
  const { conflicts } = check;
  if (conflicts.length === 0) return null;
  /** Returns how a tax is withheld. */
  const methodText = ({
    doNotWithhold,
    selectedCalculationMethod: method,
    amount,
    percent,
  }: WithholdingRecord) => {
    if (doNotWithhold) return `“${text('payroll.tax.blocked')}”`;
    const type = keyOf(method?.type) ?? 'NORMAL';
    if (type === 'OVERRIDE')
      return isNil(percent) ? figureText(bigDecimalOf(amount)) || '—' : percentOf(percent);
    const name = text(`payroll.tax.method.${type}`);
    return isNil(method?.rate) ? `“${name}”` : `“${name} - ${percentOf(method.rate)}”`;
  };
  const assignmentTextOf = (kind: AssignmentKind, line: PayComponent) =>
    assignmentText(kind, { check, row: line.displaySeq, line }) || '—';
  const sentenceFor = (conflict: EditConflict): string => {
    const { part, name, currentPart, savedValue, ownValue } = conflict;
    const owner = 'name' in part ? part.name : part.payee.getFullNameV2();
    const label = text(labelOf(conflict));
    const compare = (theirs: string, own: string) =>
      text('payroll.overtaken.figure', owner, label, theirs, own);
    if (part instanceof Withholding && isMethodField(name)) {
      return compare(methodText(currentPart as WithholdingRecord), methodText(part.toRecord()));
    }
    const line = part instanceof PayComponent ? part : undefined;
    const kind = kinds[name];
    if (line && kind) {
      const theirLine = currentPart
        ? new PayComponent(currentPart as PayComponentRecord, check)
        : undefined;
      return compare(
        theirLine ? assignmentTextOf(kind, theirLine) : '—',
        assignmentTextOf(kind, line),
      );
    }
    const theirs = valueText(name, savedValue);
    if (line?.deleted) return text('payroll.overtaken.removed', owner, label, theirs);
    // The amount field shows what the hours pay.
    const own = line && name === 'overrideAmount' ? columnOf(name).figureOf(line, check) : ownValue;
    return compare(theirs, valueText(name, own));
  };
  // The method of a tax has several fields, but they are described in one sentence.
  const sentences = uniq(conflicts.map(sentenceFor));
  const choose = (keepsOwn: boolean) => {
    if (onChoose) onChoose();
    else {
      const checkElement = place.current?.closest('.payroll-check, .payroll-check-shown');
      focusAndSelect(fieldToFill(checkElement));
    }
    void inject(CheckUtility).resolveConflicts(check, { keepsOwn, m3HandlerId, isOnCheck: true });
  };
  const keepTheirs = () => choose(false);
  const replaceWithOwn = () => choose(true);
  return (
    // biome-ignore lint/a11y/useSemanticElements: it holds no fields.
    <div ref={place} role="group" aria-label={sentences.join(' ')} className="payroll-overtaken">
      {sentences.map((sentence) => (
        <p key={sentence}>{sentence}</p>
      ))}
      <QelButton size="small" text="payroll.overtaken.keep" onClick={keepTheirs} />
      <QelButton size="small" text="payroll.overtaken.replace" onClick={replaceWithOwn} />
    </div>
  );
});
