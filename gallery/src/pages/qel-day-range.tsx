/*
 * Shows the day range with a valid week, with too many days and with an end before its start.
 */
import { QelDayRange } from '@vandrel/framework/kit/day-range';
import { useState } from 'react';
import type { Page } from '../page';

function Days({ to }: { to: string }) {
  // `to` only seeds the state; later changes come from the picker.
  const [value, setValue] = useState({ from: '2026-03-01', to });
  return <QelDayRange value={value} mostDays={31} onChange={setValue} />;
}

/**
 * With at most 31 days, March 1 to 7 fits, while March 1 to May 7 spans 68.
 */
export const page: Page = {
  states: {
    'A week': () => <Days to="2026-03-07" />,
    'Too long': () => <Days to="2026-05-07" />,
    Reversed: () => <Days to="2026-02-07" />,
  },
};
