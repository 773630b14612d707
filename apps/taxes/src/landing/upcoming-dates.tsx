import { addDays, today } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import type { Load } from '@vandrel/framework/load';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { shownDay } from '../shared/days';
import type { UpcomingDate } from '../shared/records';
import { describeUpcomingDate } from './describe-date';
import { ids } from './ids';
import type { Key } from './texts/en';

/** A quarter and a month, so that the next deadline is always included. */
const daysAhead = 120;

const { UPCOMING_DATES_SECTION, UPCOMING_DATES_CARD } = ids.TAX_CENTER_UPCOMING_DATES;

export function UpcomingDatesCard({
  load,
  isNarrow = false,
}: {
  load: Load<UpcomingDate[], any>;
  isNarrow?: boolean;
}) {
  const text = useText<Key>();
  const place = isNarrow ? '.mobile' : '';
  const id = UPCOMING_DATES_CARD + place;
  return (
    <QelCard
      className="taxes-dates"
      autoId={UPCOMING_DATES_SECTION + place}
      header={<span data-testid={id}>{text('taxes.dates')}</span>}
    >
      <QelLoad
        load={load}
        partsId={id}
        skeleton={<QelSkeleton rows={5} autoId={`${id}.content.loading`} />}
      >
        {(dates) => <Dates dates={dates} id={id} />}
      </QelLoad>
    </QelCard>
  );
}

function Dates({ dates, id }: { dates: readonly UpcomingDate[]; id: string }) {
  const text = useText<Key>();
  const { day } = useDates();
  const now = today();
  const lastDay = addDays(now, daysAhead);
  const describe = (date: UpcomingDate) => describeUpcomingDate(date, inject(LocaleService));
  // Dates without a description are left out.
  const shownDates = dates.filter((date) => {
    const isSoon = shownDay(date) >= now && shownDay(date) <= lastDay;
    return isSoon && describe(date);
  });
  if (shownDates.length === 0) return <p>{text('taxes.dates.none')}</p>;
  return (
    <table aria-label={text('taxes.dates')} data-testid={`${id}.table`}>
      <tbody>
        {shownDates.map((date) => (
          <tr key={`${date.name} ${date.actualDate}`} data-testid={`${id}.table.row.${date.name}`}>
            <th scope="row" data-testid={`${id}.table.date.${date.name}`}>
              {shownDay(date) === now
                ? text('taxes.dates.today')
                : day(shownDay(date), 'shortWeekday')}
            </th>
            <td data-testid={`${id}.table.description.${date.name}`}>{describe(date)}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
