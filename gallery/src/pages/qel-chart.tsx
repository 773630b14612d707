import { QelChart } from '@vandrel/framework/kit/chart';
import type { Page } from '../page';

const hours = {
  kind: 'columns',
  series: ['This week', 'Last week'],
  format: (value: number) => `${value.toFixed(2)}h`,
} as const;
const rows = [
  { text: 'Worked', values: [273.25, 769.5] },
  { text: 'Scheduled', values: [800, 800] },
  { text: 'Overtime', values: [0, 12.75] },
];

export const page: Page = {
  states: {
    'Two periods': () => <QelChart {...hours} label="Hours of two weeks" rows={rows} />,
    'On a phone': () => (
      <div style={{ width: 330 }}>
        <QelChart {...hours} label="Hours on a phone" rows={rows} />
      </div>
    ),
  },
};
