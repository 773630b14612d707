/*
 * Shows a field for an amount of money inside a form. `Bonus` holds the typed text and passes it
 * back to the field.
 */
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { QelForm } from '@vandrel/framework/kit/form';
import { useState } from 'react';
import type { Page } from '../page';

function Bonus({ amount }: { amount: string }) {
  // The amount is a string, so that `250.00` keeps its zeros.
  const [value, setValue] = useState(amount);
  // The amount is part of the id, so forms with different amounts don't share one.
  return (
    <QelForm id={`gallery.bonus.${amount}`}>
      <QelFigureField
        name="bonus"
        label="Bonus"
        error="Enter an amount, such as 1,250.00."
        value={value}
        onChange={setValue}
      />
    </QelForm>
  );
}

export const page: Page = {
  states: {
    'A click selects the number, so that typing replaces it': () => <Bonus amount="250.00" />,
  },
};
