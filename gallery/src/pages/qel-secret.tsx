import { BigDecimal } from '@vandrel/framework/big-decimal';
import { Money } from '@vandrel/framework/kit/money';
import { Secret } from '@vandrel/framework/kit/secret';
import type { Page } from '../page';

const access = { visible: true, enabled: true, enableFull: true, masked: false, partialMask: false };
const amount = new BigDecimal('1960');

export const page: Page = {
  states: {
    'Money that may be seen': () => (
      <p>
        <Money amount={amount} access={access} />
      </p>
    ),
    'That may not': () => (
      <p>
        <Money amount={amount} access={{ ...access, masked: true }} />
      </p>
    ),
    'That may in part': () => (
      <p>
        <Secret text="000-12-1234" part="•••• 1234" access={{ ...access, partialMask: true }} />
      </p>
    ),
  },
};
