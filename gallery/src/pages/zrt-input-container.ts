/*
 * Shows the input container around nearly every native control: text fields, selects, lists, check
 * boxes, radio buttons and nested groups. Simple cases go through a helper that derives the
 * label's target from its text; cases that need attributes on the container write their markup
 * out. The native controls carry the values, options and states, and the slots add labels, units,
 * hints and errors around them.
 */
import '@vandrel/zarnet/form-error';
import '@vandrel/zarnet/input-container';
import '@vandrel/zarnet/tooltip';
import { html, type TemplateResult } from 'lit';
import type { Page } from '../page';

/**
 * The label points to an id made from its own text, but the control brings its id itself, so the
 * two have to agree: changing "Pay type" here means changing id="pay-type" in the control. The
 * last parameter adds slotted extras after the control and renders nothing by default. The helper
 * may use idOf before its definition because it runs only when a state is rendered.
 */
const field = (label: string, control: TemplateResult, more: TemplateResult | string = '') => html`
  <zrt-input-container class="zrt-flex"><label slot="label" for=${idOf(label)}>${label}</label>${control}${more}</zrt-input-container>
`;
/**
 * Each run of characters other than letters, digits and underscores becomes one hyphen: "Send me a
 * copy" gives "send-me-a-copy". Punctuation at the end of a label would leave a hyphen there too.
 */
const idOf = (label: string) => label.toLowerCase().replace(/\W+/g, '-');

/**
 * Each name is used as the input's type, in its label and in its id: "datetime-local" has the
 * label "Type datetime-local", which idOf turns into "type-datetime-local", the id the input gets.
 * The twelve types fill four rows of three columns.
 */
const types = [
  'text',
  'email',
  'password',
  'number',
  'date',
  'time',
  'month',
  'datetime-local',
  'search',
  'range',
  'color',
  'file',
];

/**
 * Shared by a plain select and both lists. It covers an empty choice, a preselected one and a
 * disabled one, so a change here shows in all of them.
 */
const methods = html`
  <option value="">Choose a method</option>
  <option value="standard">Standard</option>
  <option value="custom" selected>Custom percentage</option>
  <option value="flat">Flat amount</option>
  <option value="exempt" disabled>Exempt</option>
`;

/**
 * Some numbers are chosen to be checked by eye. Among the two thousand towns, index 1233 is
 * selected, which is "Town 1234" because labels and values start at 1. The percentage 104.00 lies
 * outside the range its error names. In the address, the street spans all three columns, and the
 * city with two and the ZIP code with one fill the next row. The open list has a bottom margin of
 * 240px to keep room below the field.
 */
export const page: Page = {
  states: {
    // The label "Employer" becomes "employer", the id written on the input.
    Text: () => field('Employer', html`<input id="employer" value="Juniper &amp; Finch Bakery" />`),
    'A select': () => field('Method', html`<select id="method">${methods}</select>`),
    'A select with groups, a line and a destructive option': () =>
      field(
        'Pay type',
        html`
          <select id="pay-type">
            <option value="" data-allow-empty>None</option>
            <optgroup label="Earnings"><option value="regular">Regular</option><option value="overtime">Overtime</option></optgroup>
            <optgroup label="Deductions" disabled><option value="401k">401(k)</option></optgroup>
            <hr />
            <option value="delete" data-destructive>Delete the line</option>
          </select>
        `,
      ),
    'Two thousand options': () =>
      field(
        'Town',
        html`
          <select id="town">
            ${Array.from({ length: 2000 }, (_, index) => html`<option value=${index + 1} ?selected=${index === 1233}>Town ${index + 1}</option>`)}
          </select>
        `,
      ),
    'With a unit and an error': () => html`
      <zrt-input-container class="zrt-flex" data-invalid>
        <label slot="label" for="percentage" class="required">Percentage</label>
        <input id="percentage" inputmode="decimal" value="104.00" aria-invalid="true" aria-describedby="percentage-error" />
        <span slot="end">%</span>
        <zrt-form-error slot="error" id="percentage-error">Enter a percentage between 0 and 100.</zrt-form-error>
      </zrt-input-container>
    `,
    'With a description and a hint': () =>
      field(
        'Additional amount',
        html`<input id="additional-amount" inputmode="decimal" value="0.00" />`,
        html`
          <zrt-tooltip slot="info">Stays the same when the pay changes.</zrt-tooltip>
          <span slot="top">Federal income tax</span><span slot="start">$</span>
          <span slot="bottom">Taken on top of the percentage, on this check only.</span>
        `,
      ),
    'Every type of input': () => html`
      <zrt-input-container class="zrt-flex" role="group" aria-label="Types" data-columns="3">
        ${types.map((type) => field(`Type ${type}`, html`<input id="type-${type}" type=${type} />`))}
      </zrt-input-container>
    `,
    'Several lines': () => field('Message', html`<textarea id="message" rows="3"></textarea>`),
    // With four visible rows and five options, both lists have more than they can show at once.
    // They differ in that only the first accepts several choices.
    Lists: () => html`
      ${field('Pay groups', html`<select id="pay-groups" multiple size="4">${methods}</select>`)}
      ${field('Offices', html`<select id="offices" size="4">${methods}</select>`)}
    `,
    // The disabled attribute is set on the container alone, not on the input or the select.
    Disabled: () => html`
      <zrt-input-container class="zrt-flex" disabled><label slot="label" for="tax-id">Tax id</label><input id="tax-id" value="12-3456789" /></zrt-input-container>
      <zrt-input-container class="zrt-flex" disabled>
        <label slot="label" for="state">State</label><select id="state"><option value="NY">New York</option></select>
      </zrt-input-container>
    `,
    'A check box': () =>
      field('Send me a copy', html`<input id="send-me-a-copy" type="checkbox" checked />`),
    'A check box with a description': () => html`
      <zrt-input-container class="zrt-flex">
        <input type="checkbox" id="reviewed" /><label for="reviewed">I have reviewed the amounts</label>
        <small>They cannot be changed once the payroll is submitted.</small>
      </zrt-input-container>
    `,
    'Radio buttons in a row': () => html`
      <zrt-input-container class="zrt-flex" role="radiogroup" aria-labelledby="filing">
        <span slot="label" id="filing" class="required">Filing status</span>
        <label><input type="radio" name="filing" checked /> Single</label>
        <label><input type="radio" name="filing" /> Married</label>
        <label><input type="radio" name="filing" /> Head of household</label>
      </zrt-input-container>
    `,
    'Radio buttons with their labels beside them, in columns': () => html`
      <zrt-input-container class="zrt-flex" role="radiogroup" aria-labelledby="delivery" data-columns="2">
        <span slot="label" id="delivery">Delivery</span>
        <input type="radio" name="delivery" id="by-mail" checked /><label for="by-mail">By mail</label>
        <input type="radio" name="delivery" id="by-courier" /><label for="by-courier">By courier</label>
      </zrt-input-container>
    `,
    'Check boxes in a column': () => html`
      <zrt-input-container class="zrt-flex" role="group" aria-labelledby="days" data-layout="column" data-grouping-shown>
        <span slot="label" id="days">Working days</span>
        <input type="checkbox" id="monday" checked /><label for="monday">Monday</label>
        <input type="checkbox" id="tuesday" /><label for="tuesday">Tuesday</label>
      </zrt-input-container>
    `,
    'Fields in columns': () => html`
      <zrt-input-container class="zrt-flex" role="group" aria-label="Address" data-columns="3">
        <zrt-input-container data-colspan="3"><label slot="label" for="street">Street</label><input id="street" /></zrt-input-container>
        <zrt-input-container data-colspan="2"><label slot="label" for="city">City</label><input id="city" /></zrt-input-container>
        <zrt-input-container><label slot="label" for="zip">ZIP code</label><input id="zip" /></zrt-input-container>
      </zrt-input-container>
    `,
    'The label beside the field': () => html`
      <zrt-input-container class="zrt-flex" data-layout="horizontal">
        <label slot="label" for="first-name">First name</label><input id="first-name" value="Marisol" />
      </zrt-input-container>
    `,
    'An open list': () => html`
      <zrt-input-container class="zrt-flex" style="margin-block-end: 240px" .open=${true}>
        <label slot="label" for="schedule">Pay schedule</label>
        <select id="schedule">
          <option value="">Choose a schedule</option>
          <optgroup label="Often"><option value="weekly">Weekly</option><option value="biweekly" selected>Every two weeks</option></optgroup>
          <hr />
          <option value="monthly" disabled>Monthly</option>
          <option value="stop" data-destructive>Stop paying</option>
        </select>
      </zrt-input-container>
    `,
  },
};
