import { dayOf, daysBetween, today } from '@vandrel/core/day';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CalendarDate } from '../calendar-date/calendar-date';
import { draw } from '../fixtures/fixtures';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { frameworkTexts } from '../texts/texts';
import { dates, useClock, useDates } from './dates';

const at = (day: number, hour: number) => new Date(2026, 11, day, hour);
beforeEach(() => void vi.useFakeTimers({ now: at(22, 9), toFake: ['Date'] }));

test.each([
  [
    'en',
    [
      'Dec 31, 2026',
      'Thursday, December 31',
      'Friday, January 1, 2021',
      'Dec 7 – 20',
      'December 30, 2026 at 5:00 PM',
    ],
    [
      'by December 30, 5:00 PM',
      'by Monday, 1:00 PM',
      'by Monday, 11:59 PM',
      'by December 21, 5:00 PM',
    ],
  ],
  [
    'es',
    [
      '31 dic 2026',
      'jueves, 31 de diciembre',
      'viernes, 1 de enero de 2021',
      '7–20 dic',
      '30 de diciembre de 2026 a las 5:00 p. m.',
    ],
    [
      'a más tardar el 30 de diciembre a las 5:00 p. m.',
      'a más tardar el lunes a la 1:00 p. m.',
      'a más tardar el lunes a las 11:59 p. m.',
      'a más tardar el 21 de diciembre a las 5:00 p. m.',
    ],
  ],
])(
  'Formats dates and times for users in the United States: %s',
  async (language, days, deadlines) => {
    const locale = inject(LocaleService);
    locale.setLocaleId(language);
    locale.addTranslationPath(frameworkTexts);
    await locale.ready();
    const plain = (texts: string[]) => texts.map((text) => text.replace(/\s/g, ' '));
    expect(
      plain([
        dates.day('2026-12-31'),
        dates.day(new CalendarDate(2026, 12, 31), 'weekday'),
        dates.day('2021-01-01', 'weekday'),
        dates.period({ startDate: '2026-12-07', endDate: '2026-12-20' }),
        dates.moment(at(30, 17)),
      ]),
    ).toEqual(days);
    expect(plain([at(30, 17), at(28, 13), at(29, 0), at(21, 17)].map(dates.deadline))).toEqual(
      deadlines,
    );
  },
);

test('An open page updates by itself when a new day begins or a deadline passes', async () => {
  vi.setSystemTime(at(22, 23));
  const due = at(23, 17);
  const Due = () => {
    const isLate = useClock(() => Date.now() > due.getTime());
    useDates();
    return <p>{isLate ? 'late' : `in ${daysBetween(today(), dayOf(due))} days`}</p>;
  };
  draw(<Due />);
  await expect.element(page.getByText('in 1 days')).toBeVisible();
  const goOnTo = (time: Date) =>
    vi.setSystemTime(time) && document.dispatchEvent(new Event('visibilitychange'));
  goOnTo(at(23, 0));
  await expect.element(page.getByText('in 0 days')).toBeVisible();
  goOnTo(at(23, 18));
  await expect.element(page.getByText('late')).toBeVisible();
});
