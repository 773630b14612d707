import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { BigDecimal } from '../big-decimal/big-decimal';
import { Money } from './money';

test.each([
  ['known', new BigDecimal(1960), '$1,960.00'],
  ['hidden', null, '••••••Hidden'],
  ['not there', undefined, ''],
])('what the page holds of an amount that is %s', async (_, amount, shown) => {
  const place = document.body.appendChild(document.createElement('p'));
  const root = createRoot(place);
  onTestFinished(() => root.unmount());
  root.render(
    <b>
      <Money amount={amount} />
    </b>,
  );
  await expect.poll(() => place.firstChild?.textContent).toBe(shown);
});
