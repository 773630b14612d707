import { QelButton } from '@vandrel/framework/kit/button';
import { QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'In a form that cannot be sent yet': () => (
      <QelForm id="gallery.field">
        <QelField name="employer" label="Employer" required error="Enter the name of the employer.">
          {(control) => <input {...control} />}
        </QelField>
        <QelField name="reason" label="Reason">
          {(control) => <textarea {...control} rows={2} />}
        </QelField>
        <QelButton type="submit" text="qel.core.label.save" />
      </QelForm>
    ),
    'A choice': () => (
      <QelField name="topic" label="Topic" required>
        {(control) => (
          <select {...control}>
            <option>Payroll</option>
            <option>Taxes</option>
          </select>
        )}
      </QelField>
    ),
  },
};
