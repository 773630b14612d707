/*
 * Wraps controls in a form field, with or without an input container between them. Labels refer to
 * their control by id, so the ids have to be kept in step with the for attributes.
 */
import '@vandrel/zarnet/form-error';
import '@vandrel/zarnet/form-field';
import '@vandrel/zarnet/input-container';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * With two inputs under one header, a single label cannot name both: the header names the group
 * through aria-labelledby, and each date has its own aria-label. In the state with an error,
 * data-invalid marks the field, while aria-invalid and aria-describedby on the textarea tie the
 * control itself to the message.
 */
export const page: Page = {
  states: {
    'Around an input container': () => html`
      <zrt-form-field class="zrt-flex">
        <zrt-input-container>
          <label slot="label" for="employer">Employer</label>
          <input id="employer" name="employer" value="Juniper &amp; Finch Bakery" />
        </zrt-input-container>
      </zrt-form-field>
    `,
    'Around two, with a header': () => html`
      <zrt-form-field class="zrt-flex" aria-labelledby="period">
        <span slot="header" id="period" class="required">Period</span>
        <zrt-input-container><input type="date" name="from" aria-label="From" value="2026-12-07" /></zrt-input-container>
        <zrt-input-container><input type="date" name="to" aria-label="To" value="2026-12-20" /></zrt-input-container>
      </zrt-form-field>
    `,
    'Around a select alone': () => html`
      <zrt-form-field class="zrt-flex">
        <label slot="label" for="topic" class="required">Topic</label>
        <select id="topic" name="topic"><option value="payroll">Payroll</option><option value="taxes">Taxes</option></select>
      </zrt-form-field>
    `,
    'With an error': () => html`
      <zrt-form-field class="zrt-flex" data-invalid>
        <label slot="label" for="reason">Reason</label>
        <textarea id="reason" name="reason" rows="2" aria-invalid="true" aria-describedby="reason-error"></textarea>
        <zrt-form-error slot="error" id="reason-error">Enter why the check is late.</zrt-form-error>
      </zrt-form-field>
    `,
  },
};
