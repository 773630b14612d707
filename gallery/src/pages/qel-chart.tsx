import { QelChart } from '@vandrel/framework/kit/chart';
import type { ReactNode } from 'react';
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

const people = {
  series: ['Bakery', 'Food industry'],
  format: (value: number) => `${value}%`,
} as const;
const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun'].map((text, index) => ({
  text,
  values: [[2, 4, 4, 9, 3, 0][index]!, 3 + (index % 2)],
}));
const parts = [
  ['Full time', 14],
  ['Part time', 7],
  ['Seasonal', 3],
  ['Temporary', 2],
  ['Not specified', 1],
] as const;

const OnCard = ({ width = 520, children }: { width?: number; children: ReactNode }) => (
  <div style={{ width, maxWidth: '100%' }}>{children}</div>
);

export const page: Page = {
  states: {
    'Two periods': () => (
      <OnCard>
        <QelChart {...hours} label="Hours of two weeks" rows={rows} />
      </OnCard>
    ),
    'Over time': () => (
      <OnCard>
        <QelChart {...people} kind="lines" label="Turnover" rows={months} />
      </OnCard>
    ),
    'Parts of a whole': () => (
      <OnCard>
        <QelChart
          kind="parts"
          label="Employees"
          series={['Employees']}
          format={(count) => `${count}`}
          rows={parts.map(([text, count]) => ({ text, values: [count] }))}
        />
      </OnCard>
    ),
    'On a phone': () => (
      <OnCard width={330}>
        <QelChart {...hours} label="Hours on a phone" rows={rows} />
      </OnCard>
    ),
  },
};
