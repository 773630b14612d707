/*
 * Builds a grouped listbox around a given behavior element and tries arrow navigation on it. The
 * behavior sits hidden inside the listbox and finds the options by its selector, so the options
 * must keep their role.
 */
import '@vandrel/zarnet/item';
import '@vandrel/zarnet/keyboard-navigation';
import { html, type TemplateResult } from 'lit';
import type { Page } from '../page';

/**
 * Keys become group labels, in this order. "Overtime" is matched by its text to be the selected
 * option.
 */
const groups = {
  Hourly: ['Regular', 'Overtime', 'Double time'],
  Other: ['Bonus', 'Commission', 'Reimbursement'],
};

/** Returns a list for trying a behavior that works on lists. */
export const pickList = (behavior: TemplateResult) => html`
  <div role="listbox" aria-label="Pay type" class="zrt-container" style="min-width: 200px; padding: 4px">
    ${behavior}
    ${Object.entries(groups).map(
      ([group, options]) => html`
        <div role="group" aria-label=${group}>
          ${options.map((option) => html`<zrt-item role="option" tabindex="0" aria-selected=${option === 'Overtime'}>${option}</zrt-item>`)}
        </div>
      `,
    )}
  </div>
`;

export const page: Page = {
  states: {
    'Arrow keys, Page Up and Down, Home and End move': () =>
      pickList(
        html`<zrt-keyboard-navigation hidden selector="[role=option]"></zrt-keyboard-navigation>`,
      ),
  },
};
