/*
 * Shows the selection manager around a table with a "Select all" checkbox and around a tree. The
 * checkboxes are linked by data-parent, which holds the id of the checkbox above them. In both
 * states one child starts ticked while the parent's own checkbox does not.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/expand-collapse-behavior';
import '@vandrel/zarnet/selection-manager';
import '@vandrel/zarnet/tree';
import '@vandrel/zarnet/treeitem';
import { html, type TemplateResult } from 'lit';
import type { Page } from '../page';

/**
 * The table ticks index 0 and disables index 2, so it takes at least three names to show both
 * cases.
 */
const people = ['Alvarez, Marisol', 'Bennett, Cole', 'Chowdhury, Anika'];

/**
 * The dot sets the live checked property; the checked attribute would set only the default.
 */
const checkbox = (
  id: string,
  label: string,
  { parent = '', isChecked = false, isDisabled = false } = {},
) =>
  html`<input type="checkbox" id=${id} aria-label=${label} data-parent=${parent} .checked=${isChecked} ?disabled=${isDisabled} />`;

/**
 * With content below it, a unit also gets a button and a nested tree, joined by an id such as
 * below-bakery. Without it both expressions are undefined, which lit draws as nothing. The
 * starting tick depends on the id kitchen, so renaming that unit clears it.
 */
const unit = (id: string, name: string, parent = '', below?: TemplateResult) => html`
  <zrt-treeitem class="selectable">
    ${
      below &&
      html`
        <zrt-button slot="start" data-variant="compact-nobg" aria-controls="below-${id}">
          <zrt-expand-collapse-behavior open></zrt-expand-collapse-behavior>
        </zrt-button>
      `
    }
    <input slot="start" type="checkbox" id=${id} data-parent=${parent} .checked=${id === 'kitchen'} /><label for=${id}>${name}</label>
    ${below && html`<zrt-tree slot="nested" id="below-${id}">${below}</zrt-tree>`}
  </zrt-treeitem>
`;

export const page: Page = {
  states: {
    'Select all': () => html`
      <zrt-selection-manager>
        <table class="zrt-table">
          <thead>
            <tr>
              <td>${checkbox('everybody', 'Select all')}</td>
              <th>Payee</th>
            </tr>
          </thead>
          <tbody>
            ${people.map((name, index) => {
              const options = {
                parent: 'everybody',
                isChecked: index === 0,
                isDisabled: index === 2,
              };
              return html`<tr><td>${checkbox(`payee-${index}`, name, options)}</td><td>${name}</td></tr>`;
            })}
          </tbody>
        </table>
      </zrt-selection-manager>
    `,
    'A tree': () => html`
      <zrt-selection-manager>
        <zrt-tree class="zrt-flex" aria-label="Organisation">
          ${unit('bakery', 'Bakery', '', html`${unit('kitchen', 'Kitchen', 'bakery')} ${unit('counter', 'Counter', 'bakery')}`)}
        </zrt-tree>
      </zrt-selection-manager>
    `,
  },
};
