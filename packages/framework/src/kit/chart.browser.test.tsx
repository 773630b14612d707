import { expect, test } from 'vitest';
import { draw } from '../fixtures/fixtures';
import { QelChart } from './chart';

test('A narrow chart still shows the last number of its axis', async () => {
  const rows = [
    { text: 'Generation X', values: [60] },
    { text: 'Millennials', values: [130] },
  ];
  draw(
    <div style={{ width: 330 }}>
      <QelChart kind="columns" label="People" rows={rows} series={['Employees']} format={String} />
    </div>,
  );
  const figures = () =>
    Array.from(
      document.querySelectorAll('.recharts-xAxis-tick-labels text'),
      ({ textContent }) => textContent,
    );
  await expect.poll(figures).toEqual(['0', '100', '200']);
});
