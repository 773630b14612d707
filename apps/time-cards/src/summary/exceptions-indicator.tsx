import { useText } from '@vandrel/framework/locale';
import type { SummaryEmployee, SummaryException } from '@vandrel/time/operations';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { groupBy, sortBy } from 'es-toolkit';
import { hasOpenExceptions } from './statuses';
import type { Key } from './texts/en';

/** Up to this number, each type of exception gets its own line. */
const fewKinds = 3;
/** The largest number of types that are listed. */
const mostKinds = 6;

interface ExceptionTexts {
  /** The text for exceptions without a message. */
  unnamed: string;
  /** Returns the text for the number of acknowledged exceptions, if others are still open. */
  acknowledged(count: number): string;
}

/**
 * Returns one line for each type, the latest first, such as "Clock-out is missing (2)" or "Late in
 * (3, 1 acknowledged)".
 */
function exceptionLines(
  exceptions: readonly SummaryException[],
  texts: ExceptionTexts,
): { lines: string[]; more: number } {
  const latestFirst = sortBy(exceptions, ['ApplyToDate']).reverse();
  // The service can append the time, as in "Late in - 8:03".
  const nameOf = ({ ExceptionMessage = '' }: SummaryException) => ExceptionMessage.split(' - ')[0]!;
  // Objects sort numeric keys, so the prefix keeps the order.
  const byType = groupBy(latestFirst, (one) => `type ${one.ExceptionType ?? nameOf(one)}`);
  const isOpen = hasOpenExceptions({ Exceptions: latestFirst });
  const types = Object.values(byType).map((ofType) => {
    const name = ofType.map(nameOf).find(Boolean) ?? texts.unnamed;
    const acknowledgedCount = ofType.filter((one) => one.IsAcknowledged).length;
    return isOpen && acknowledgedCount > 0
      ? `${name} (${ofType.length}, ${texts.acknowledged(acknowledgedCount)})`
      : `${name} (${ofType.length})`;
  });
  if (types.length <= fewKinds) return { lines: types, more: 0 };
  return {
    lines: [types.slice(0, mostKinds).join(', ')],
    more: Math.max(0, types.length - mostKinds),
  };
}

/** An icon that the time card has exceptions, with a list of them. */
export function ExceptionsIndicator({
  employee,
  testId,
}: {
  employee: SummaryEmployee;
  testId: string;
}) {
  const text = useText<Key>();
  const { Exceptions = [], EmpIdentifier } = employee;
  if (Exceptions.length === 0) return null;
  const isOpen = hasOpenExceptions(employee);
  const { lines, more } = exceptionLines(Exceptions, {
    unnamed: text('vandrel.app.time.cards.exceptions.unnamed'),
    acknowledged: (count) => text('vandrel.app.time.cards.exceptions.seen', count),
  });
  const id = `${testId}_${EmpIdentifier}`;
  return (
    <ZrtTooltip data-testid={`${id}.tooltip`}>
      <svg
        slot="trigger"
        zrt-glyph=""
        className="time-cards-exceptions"
        data-open={isOpen || undefined}
        role="img"
        aria-label={text(
          isOpen
            ? 'vandrel.app.time.cards.exceptions.open'
            : 'vandrel.app.time.cards.exceptions.acknowledged',
        )}
        data-testid={id}
      >
        <use href="#zarnet-g-mini-glyph-notification-exclamation-triangle" />
      </svg>
      <span className="time-cards-exception-lines" data-testid={`${id}.tooltip.label`}>
        {lines.map((line, index) => (
          <span key={index}>{line}</span>
        ))}
        {more > 0 && <span>{text('vandrel.app.time.cards.exceptions.more', more)}</span>}
      </span>
    </ZrtTooltip>
  );
}
