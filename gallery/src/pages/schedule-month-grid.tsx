/*
 * Shows a month of shifts in a grid that can be turned to other months, and the same grid while it
 * loads. The shifts are computed from the date, so there are entries in whatever month is shown.
 */
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { type Month, MonthGrid } from '@vandrel/schedule-grid/month-grid';
import { useState } from 'react';
import type { Page } from '../page';

const today = '2026-12-16';
const shifts = ['Opening', 'Counter', 'Delivery', 'Closing'];
/**
 * Matched by the end of the date, so it appears on December 25 of any year.
 */
const holiday = { text: 'Christmas Day', isBlocked: true };

/**
 * The day of the month modulo 5 gives the number of shifts: the 16th gets one, the 15th none, and
 * the 14th four, which is two above maxItems.
 */
function December({ isLoading }: { isLoading?: boolean }) {
  const [month, turnTo] = useState<Month>('2026-12');
  return (
    <div className="zrt-flex">
      <MonthGrid
        label="Shifts"
        month={month}
        onMonthChange={turnTo}
        today={today}
        weekStart={0}
        items={(day) => (isLoading ? [] : shifts.slice(0, Number(day.slice(8)) % 5))}
        render={(shift) => <QelStatusIndicator statusType="INFORMATION" text={shift} />}
        mark={(day) => (day.endsWith('12-25') ? holiday : undefined)}
        maxItems={2}
        moreText={(count) => `${count} more`}
        onOpen={() => undefined}
        isLoading={isLoading}
      />
    </div>
  );
}

export const page: Page = {
  states: {
    'A month': () => <December />,
    Loading: () => <December isLoading />,
  },
};
