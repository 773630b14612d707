/*
 * Shows an amount twice: as a decimal built from a string, and as null for a hidden one.
 */
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { Money } from '@vandrel/framework/kit/money';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'A visible amount': () => (
      <p>
        <Money amount={new BigDecimal('1960')} />
      </p>
    ),
    'A hidden amount': () => (
      <p>
        <Money amount={null} />
      </p>
    ),
  },
};
