import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { QelChart } from './chart';

test('on a narrow card the axis has a figure at its end, too', async () => {
  const place = document.body.appendChild(document.createElement('main'));
  place.style.width = '330px';
  const root = createRoot(place);
  onTestFinished(() => root.unmount());
  const rows = [
    { text: 'Generation X', values: [60] },
    { text: 'Millennials', values: [130] },
  ];
  root.render(<QelChart kind="columns" label="People" rows={rows} series={['Employees']} format={String} />);
  const figures = () => Array.from(place.querySelectorAll('.recharts-xAxis-tick-labels text'), ({ textContent }) => textContent);
  await expect.poll(figures).toEqual(['0', '100', '200']);
});
