import { useText } from '@vandrel/framework/locale';
import type { SummaryEmployee, SummaryException } from '@vandrel/time/operations';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { groupBy, sortBy } from 'es-toolkit';
import type { Key } from './texts/en';

/** So many kinds stand below one another, and so many are named at all. */
const [fewKinds, mostKinds] = [3, 6];

/** Each kind once, the latest first: "Clock-out is missing (2)". `unnamed`: for one that the service says nothing about. */
function exceptionLines(exceptions: readonly SummaryException[], unnamed: string): { lines: string[]; more: number } {
  const latest = sortBy([...exceptions], ['ApplyToDate']).reverse();
  // The service may add the time: "Late in - 8:03".
  const byKind = groupBy(latest, ({ ExceptionMessage = unnamed }) => ExceptionMessage.split(' - ')[0]!);
  const names = Object.entries(byKind).map(([name, all]) => `${name} (${all.length})`);
  if (names.length <= fewKinds) return { lines: names, more: 0 };
  return { lines: [names.slice(0, mostKinds).join(', ')], more: Math.max(0, names.length - mostKinds) };
}

/** That something in somebody's time card did not go as planned, and what. */
export function ExceptionsIndicator({ employee, testId }: { employee: SummaryEmployee; testId: string }) {
  const text = useText<Key>();
  const { Exceptions, EmpIdentifier } = employee;
  if (Exceptions.length === 0) return null;
  const isOpen = Exceptions.some((one) => !one.IsAcknowledged);
  const { lines, more } = exceptionLines(Exceptions, text('vandrel.app.time.cards.exceptions.unnamed'));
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
        {lines.map((line) => (
          <span key={line}>{line}</span>
        ))}
        {more > 0 && <span>{text('vandrel.app.time.cards.exceptions.more', more)}</span>}
      </span>
    </ZrtTooltip>
  );
}
