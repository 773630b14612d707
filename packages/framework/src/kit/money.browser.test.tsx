import { expect, test } from 'vitest';
import { BigDecimal } from '../big-decimal/big-decimal';
import { draw } from '../fixtures/fixtures';
import { Money } from './money';

test.each([
  ['known', new BigDecimal(1960), '$1,960.00'],
  ['hidden', null, '••••••Hidden'],
  ['not there', undefined, ''],
])('Shows the right text for an amount that is %s', async (_, amount, shown) => {
  draw(
    <b>
      <Money amount={amount} />
    </b>,
  );
  await expect.poll(() => document.querySelector('b')?.textContent).toBe(shown);
});
