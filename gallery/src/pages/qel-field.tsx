/*
 * Shows the form fields: text fields, a check box and a button in one form, then a select and
 * radio buttons on their own. The check box and the radio buttons get their value from small
 * components with state, while the other fields are given none here.
 */
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCheck, QelField, QelRadios } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { useState } from 'react';
import type { Page } from '../page';

/**
 * A component of its own, because hooks can't run in the plain functions under `states`.
 */
function Former() {
  const [value, setValue] = useState(true);
  return (
    <QelCheck name="former" label="I no longer work there" value={value} onChange={setValue} />
  );
}

function Term() {
  // The union type keeps the state to the two values that `terms` offers.
  const [value, setValue] = useState<'month' | 'year'>('month');
  // Pairs of value and label. `as const` keeps the values as literals, so that `next` fits
  // `setValue`.
  const terms = [
    ['month', 'Each month'],
    ['year', 'Each year'],
  ] as const;
  return (
    <QelRadios
      name="term"
      label="How often"
      value={value}
      options={terms}
      onChange={(next) => setValue(next)}
    />
  );
}

/**
 * The same pairs of value and label, for the select.
 */
const topics = [
  ['payroll', 'Payroll'],
  ['taxes', 'Taxes'],
] as const;

export const page: Page = {
  states: {
    'In an incomplete form': () => (
      <QelForm id="gallery.field">
        <QelField
          name="employer"
          label="Employer"
          required
          error="Enter the name of the employer."
        />
        <QelField name="reason" label="Reason" rows={2} />
        <Former />
        <QelButton type="submit" text="qel.core.label.save" />
      </QelForm>
    ),
    'A select': () => (
      <QelField name="topic" label="Topic" required empty="Choose a topic" options={topics} />
    ),
    'Radio buttons': () => <Term />,
  },
};
