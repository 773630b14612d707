import { inject } from '@vandrel/framework/injector';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { LocaleService, useText } from '@vandrel/framework/locale';
import type { BankHoliday, UpcomingDate } from '@vandrel/payroll/records';
import { parseISO } from 'date-fns';
import { AnnouncedLoad } from './announced-load';
import type { Key } from './texts/en';
import type { PayrollTileController } from './tile-controller';

const shownAtOnce = 4;

/** Lists bank holidays and deadlines. */
export function UpcomingDatesTile({ tile }: { tile: PayrollTileController }) {
  const text = useText<Key>();
  return (
    <AnnouncedLoad
      load={tile.dates}
      textPrefix="upcomingDates"
      header="upcomingDates.upcomingDatesLoadErrorMessage"
      maxRetries={3}
    >
      {(dates) =>
        dates.length > 0 ? (
          <QelCardList className="payroll-dates">
            {dates.slice(0, shownAtOnce).map((date, index) => (
              <Row key={index} date={date} />
            ))}
          </QelCardList>
        ) : (
          <p>{text('upcomingDates.empty')}</p>
        )
      }
    </AnnouncedLoad>
  );
}

function Row({ date: { name, dateType, actualDate } }: { date: UpcomingDate }) {
  const text = useText<Key>();
  // Only the day counts, even if the service also sends a time.
  const day = actualDate && parseISO(actualDate.slice(0, 10));
  // The service names tax deadlines like "Q1_DEADLINE" or "Q1_OTL_DEADLINE".
  const [, quarter, otl] = /^Q([1-4])_(OTL_)?/.exec(name ?? '') ?? [];
  const deadlineKey = otl ? 'upcomingDates.otlDeadline' : 'upcomingDates.quarterDeadline';
  const ownName: Key = `upcomingDates.${name as BankHoliday}`;
  // The service may send holidays that this page has no name for.
  const hasName = inject(LocaleService).has(ownName);
  const isHoliday = hasName || dateType === 'HOLIDAY';
  // A date without a name would mean nothing to the user, so it isn't shown.
  if (!isHoliday && !quarter) return null;
  return (
    <li>
      {day && (
        <time dateTime={actualDate}>
          <small>{dateFormat({ month: 'short' }).format(day)}</small>{' '}
          <strong>{dateFormat({ day: 'numeric' }).format(day)}</strong>
        </time>
      )}
      <div>
        {hasName && text(ownName)}
        {!isHoliday && text(deadlineKey, quarter)}
        {isHoliday && <small>{text('upcomingDates.federalBankHoliday')}</small>}
      </div>
      <QelIcon
        className="payroll-date-kind"
        name={isHoliday ? 'quon-g-app-glyph-company' : 'time-repeat'}
      />
    </li>
  );
}
