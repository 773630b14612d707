/*
 * Draws the chart as columns, lines and parts of a whole, and once more in the width of a phone.
 * Each data set pairs `series` with rows whose `values` follow the same order, and a `format`
 * turns the numbers into labels. `OnCard` sets the width around each chart.
 */
import { QelChart } from '@vandrel/framework/kit/chart';
import type { ReactNode } from 'react';
import type { Page } from '../page';

/**
 * Spread into two states, so that the wide and the narrow chart differ only in width and label.
 */
const hours = {
  kind: 'columns',
  series: ['This week', 'Last week'],
  // Two decimals even for round numbers: 769.5 becomes `769.50h` and 800 becomes `800.00h`.
  format: (value: number) => `${value.toFixed(2)}h`,
} as const;
/**
 * The first value belongs to `This week` and the second to `Last week`.
 */
const rows = [
  { text: 'Worked', values: [273.25, 769.5] },
  { text: 'Scheduled', values: [800, 800] },
  { text: 'Overtime', values: [0, 12.75] },
];

/**
 * Has no `kind`; the state that uses it adds `lines`.
 */
const people = {
  series: ['Bakery', 'Food industry'],
  format: (value: number) => `${value}%`,
} as const;
const months = [
  { text: 'Jan', values: [2, 3] },
  { text: 'Feb', values: [4, 4] },
  { text: 'Mar', values: [4, 3] },
  { text: 'Apr', values: [9, 4] },
  { text: 'May', values: [3, 3] },
  { text: 'Jun', values: [0, 4] },
];
/**
 * One value in each row, to match the single series `Employees`.
 */
const parts = [
  { text: 'Full time', values: [14] },
  { text: 'Part time', values: [7] },
  { text: 'Seasonal', values: [3] },
  { text: 'Temporary', values: [2] },
  { text: 'Not specified', values: [1] },
];

/**
 * `maxWidth` lets the box shrink below its width in a narrower window.
 */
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
          rows={parts}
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
