import { BigDecimal } from '@vandrel/framework/big-decimal';
import { asSent, isHidden } from '@vandrel/framework/rights';
import { figureOf } from '@vandrel/payroll/figures';
import type { Assigned, CheckRecord, Figure } from '@vandrel/payroll/records';
import { isEqual, union } from 'es-toolkit';
import type { DepositLine } from './deposit-line';
import { isCharge, type PayComponent } from './pay-component';
import type { PayrollCheck } from './payroll-check';
import type { Withholding } from './withholding';

/** A figure, or what a line is charged to, that was saved elsewhere since this page has loaded it. A save from here would replace it. */
export interface OvertakenFigure {
  /** A line, a tax, an account or, of a check that has no lines, the check itself. */
  part: PayComponent | PayrollCheck | Withholding | DepositLine;
  name: string;
  /** Null where the user may not see it. Of what a line is charged to, that. */
  saved: BigDecimal | Assigned | null | undefined;
}

/** What a line pays: whoever removes it replaces that. */
const paid = ['hours', 'units', 'overrideAmount'];

/**
 * An amount stands in place of hours and units: whoever enters these has to know of one that somebody else has typed. Not of a
 * change to one that was there before and that they may not see: it stays as it is.
 */
function concernedIn(line: PayComponent): readonly string[] {
  if (line.deleted) return paid;
  const changed = Object.keys(line.changedValues);
  const isPaidByHours = !line.hasUnseen('overrideAmount') && (changed.includes('hours') || changed.includes('units'));
  return isPaidByHours ? union(changed, ['overrideAmount']) : changed;
}

type Value = BigDecimal | Assigned | undefined;
const isSame = (one: Value, other: Value) =>
  one instanceof BigDecimal && other instanceof BigDecimal ? one.equals(other) : isEqual(one, other);

/** `now`: the check as the service has it by now. What has gone there from here, and was not answered yet, is nobody else's. */
export function overtakenFigures(check: PayrollCheck, now: CheckRecord): OvertakenFigure[] {
  const lines = new Map(now.payComponents.map((line) => [line.correlationId, line]));
  const taxes = new Map(
    Object.values(now.checkWithholdings ?? {})
      .flat()
      .map((tax) => [tax.id, tax]),
  );
  const find = (part: OvertakenFigure['part'], record: object, names: readonly string[]) => {
    const sent = check.unanswered?.screen.get(part) ?? {};
    const valueIn = (values: object, name: string): Value => {
      const value = (values as Record<string, Figure | Assigned | null>)[name];
      return isCharge(name) ? ((value as Assigned | null) ?? undefined) : figureOf(value as Figure | null);
    };
    const whole = asSent(record) as object;
    return names
      .filter((name) => !(name in sent && isSame(valueIn(sent, name), valueIn(whole, name))))
      .map((name) => ({ part, name, saved: isHidden(record, name) ? null : valueIn(record, name) }));
  };
  return [
    ...find(check, now, check.overtakenBy(now)),
    ...(check.isDivided ? check.depositInstructions : []).flatMap((line) => {
      const record = now.depositInstructions?.find((one) => line.isOf(one));
      return record ? find(line, record, line.overtakenBy(record, [line.kind])) : [];
    }),
    ...check.withholdings.flatMap((tax) => {
      const record = taxes.get(tax.id);
      return record ? find(tax, record, tax.overtakenBy(record)) : [];
    }),
    ...check.payComponents.flatMap((line) => {
      const record = lines.get(line.correlationId);
      if (record) return find(line, record, line.overtakenBy(record, concernedIn(line)));
      const isDeletedThere = !line.isNewPayComp() && !line.deleted && !now.payComponents.some(({ id }) => id === line.id);
      return isDeletedThere ? line.changedFigures.map((name) => ({ part: line, name, saved: undefined })) : [];
    }),
  ];
}
