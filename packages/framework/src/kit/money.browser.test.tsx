import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { BigDecimal } from '../big-decimal/big-decimal';
import { Money } from './money';
import { Secret } from './secret';

const open = { visible: true, enabled: true, enableFull: true, masked: false, partialMask: false };

test.each([
  ['known to be open', open, '$1,960.00', '900-12-3456'],
  ['masked', { ...open, masked: true }, '••••••Hidden', '••••••Hidden'],
  ['masked in part', { ...open, masked: true, partialMask: true }, '••••••Hidden', '•• 3456'],
  ['closed, or not known yet', { ...open, visible: false, masked: true, partialMask: true }, '••••••Hidden', '••••••Hidden'],
  ['not even to be known of', { ...open, visible: false }, '', ''],
  ['still to be asked about', undefined, '', ''],
])('what the page holds of a figure that is %s', async (_, access, amount, secret) => {
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  onTestFinished(() => root.unmount());
  root.render(
    <>
      <p>
        <Money amount={new BigDecimal(1960)} access={access} />
      </p>
      <p>
        <Secret text="900-12-3456" part="•• 3456" access={access} />
      </p>
      <p>
        <Money amount={undefined} access={access} />
      </p>
    </>,
  );
  await expect.poll(() => [...place.children].map((line) => line.textContent)).toEqual([amount, secret, amount && '••••••Hidden']);
});
