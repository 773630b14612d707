import { BigDecimal } from '@vandrel/framework/big-decimal';
import { Money } from '@vandrel/framework/kit/money';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Money that may be seen': () => (
      <p>
        <Money amount={new BigDecimal('1960')} />
      </p>
    ),
    'That may not': () => (
      <p>
        <Money amount={null} />
      </p>
    ),
  },
};
