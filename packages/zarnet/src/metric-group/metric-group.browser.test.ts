import { html, render } from 'lit';
import { expect, test } from 'vitest';
import '../metric/metric';
import '../styles/tokens.css';
import './metric-group';

test('In a narrow place, metrics move below each other before a number wraps', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  container.style.cssText = 'width: 300px; font-size: 30px; overflow-wrap: break-word';
  const figures = ['$1,234,567.00', '$1,134,567.00', '20'];
  render(
    html`<zrt-metric-group>
      ${figures.map((figure) => html`<zrt-metric><span slot="caption">Employees paid</span><b>${figure}</b></zrt-metric>`)}
    </zrt-metric-group>`,
    container,
  );
  await Promise.all(
    [...container.querySelectorAll('zrt-metric')].map((metric) => metric.updateComplete),
  );
  const shown = [...container.querySelectorAll('b')];
  expect(shown.map((figure) => figure.getClientRects().length)).toEqual([1, 1, 1]);
  const [first, second] = shown.map((figure) => figure.getBoundingClientRect());
  expect(second!.top).toBeGreaterThan(first!.top);
});
