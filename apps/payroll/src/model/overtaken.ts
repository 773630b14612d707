import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { asSent, isHidden } from '@vandrel/framework/rights';
import { figureOf } from '@vandrel/payroll/figures';
import type { CheckRecord, Figure } from '@vandrel/payroll/records';
import { union } from 'es-toolkit';
import type { PayComponent } from './pay-component';
import type { PayrollCheck } from './payroll-check';

/** A figure that was saved elsewhere since this page has loaded it. A save from here would replace it. */
export interface OvertakenFigure {
  /** A line or, of a check that has none, the check itself. */
  part: PayComponent | PayrollCheck;
  name: string;
  /** Null where the user may not see it. */
  saved: BigDecimal | null | undefined;
}

/** What a line pays: whoever removes it replaces that. */
const paid = ['hours', 'units', 'overrideAmount'];

/** An amount stands in place of hours and units: whoever enters these has to know of one that somebody else has typed. */
function concernedIn({ deleted, changedValues }: PayComponent): readonly string[] {
  const changed = Object.keys(changedValues);
  if (deleted) return paid;
  return changed.includes('hours') || changed.includes('units') ? union(changed, ['overrideAmount']) : changed;
}

const isSame = (one: BigDecimal | undefined, other: BigDecimal | undefined) => (one && other ? one.equals(other) : one === other);

/** `now`: the check as the service has it by now. What has gone there from here, and was not answered yet, is nobody else's. */
export function overtakenFigures(check: PayrollCheck, now: CheckRecord): OvertakenFigure[] {
  const lines = new Map(now.payComponents.map((line) => [line.correlationId, line]));
  const find = (part: OvertakenFigure['part'], record: object, names: readonly string[]) => {
    const sent = check.unanswered?.screen.get(part) ?? {};
    const figureIn = (values: object, name: string) => figureOf((values as Record<string, Figure | null>)[name]);
    const whole = asSent(record) as object;
    return names
      .filter((name) => !(name in sent && isSame(figureIn(sent, name), figureIn(whole, name))))
      .map((name) => ({ part, name, saved: isHidden(record, name) ? null : figureIn(record, name) }));
  };
  return [
    ...find(check, now, check.overtakenBy(now)),
    ...check.payComponents.flatMap((line) => {
      const record = lines.get(line.correlationId);
      return record ? find(line, record, line.overtakenBy(record, concernedIn(line))) : [];
    }),
  ];
}
