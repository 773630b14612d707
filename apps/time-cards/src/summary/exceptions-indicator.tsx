import { useText } from '@vandrel/framework/locale';
import type { SummaryEmployee, SummaryException } from '@vandrel/time/operations';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { groupBy, sortBy } from 'es-toolkit';
import { hasOpenExceptions } from './statuses';
import type { Key } from './texts/en';

/** So many kinds stand below one another. */
const fewKinds = 3;
/** So many are named at all. */
const mostKinds = 6;

interface Words {
  /** Where the service says nothing about it. */
  unnamed: string;
  /** How many are acknowledged, while others aren’t. */
  seen(count: number): string;
}

/** Each type once, the latest first, by what it is called: "Clock-out is missing (2)", "Late in (3, 1 acknowledged)". */
function exceptionLines(exceptions: readonly SummaryException[], { unnamed, seen }: Words): { lines: string[]; more: number } {
  const latest = sortBy(exceptions, ['ApplyToDate']).reverse();
  // The service may add the time: "Late in - 8:03".
  const nameOf = ({ ExceptionMessage = '' }: SummaryException) => ExceptionMessage.split(' - ')[0]!;
  // Plain numbers would not keep their order.
  const byType = groupBy(latest, (one) => `type ${one.ExceptionType ?? nameOf(one)}`);
  const isOpen = hasOpenExceptions({ Exceptions: latest });
  const names = Object.values(byType).map((all) => {
    const acknowledged = all.filter((one) => one.IsAcknowledged).length;
    const counts = [all.length, ...(isOpen && acknowledged > 0 ? [seen(acknowledged)] : [])].join(', ');
    return `${all.map(nameOf).find(Boolean) ?? unnamed} (${counts})`;
  });
  if (names.length <= fewKinds) return { lines: names, more: 0 };
  return { lines: [names.slice(0, mostKinds).join(', ')], more: Math.max(0, names.length - mostKinds) };
}

/** That something in somebody's time card did not go as planned, and what. */
export function ExceptionsIndicator({ employee, testId }: { employee: SummaryEmployee; testId: string }) {
  const text = useText<Key>();
  const { Exceptions = [], EmpIdentifier } = employee;
  if (Exceptions.length === 0) return null;
  const isOpen = hasOpenExceptions(employee);
  const { lines, more } = exceptionLines(Exceptions, {
    unnamed: text('vandrel.app.time.cards.exceptions.unnamed'),
    seen: (count) => text('vandrel.app.time.cards.exceptions.seen', count),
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
        aria-label={text(isOpen ? 'vandrel.app.time.cards.exceptions.open' : 'vandrel.app.time.cards.exceptions.acknowledged')}
        data-testid={id}
      >
        <use href="#zarnet-g-mini-glyph-notification-exclamation-triangle" />
      </svg>
      <span className="time-cards-exception-lines" data-testid={`${id}.tooltip.label`}>
        {lines.map((line, at) => (
          <span key={at}>{line}</span>
        ))}
        {more > 0 && <span>{text('vandrel.app.time.cards.exceptions.more', more)}</span>}
      </span>
    </ZrtTooltip>
  );
}
