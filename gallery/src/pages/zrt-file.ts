/*
 * Fills the slots of the file element in different ways: a caption alone, a description with
 * actions, an error, and a glyph in place of a named icon. The actions are there to be seen and
 * have no click handlers.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/file';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

/**
 * Each item starts at 200px and grows to share its line, so the six icons wrap with the width.
 */
const row = (name: string, icon: string) =>
  html`<zrt-file style="flex: 1 1 200px" icon=${icon}><span slot="caption">${name}</span></zrt-file>`;
/**
 * The button shows only a glyph, so its aria-label is what gives it a name.
 */
const remove = html`<zrt-button data-variant="compact-nobg" aria-label="Remove">${glyph('cross-close')}</zrt-button>`;

export const page: Page = {
  states: {
    // Each extension serves twice: "pdf" gives the name "Payroll.pdf" and the icon "pdf".
    Icons: () =>
      html`${['pdf', 'docx', 'xlsx', 'jpeg', 'csv', 'exe'].map((icon) => row(`Payroll.${icon}`, icon))}`,
    'With description and actions': () => html`
      <zrt-file class="zrt-flex" icon="pdf">
        <span slot="caption">Employee handbook 2025.pdf</span>
        <span slot="description">2.4 MB, added on December 12</span>
        <zrt-button slot="wrapping-end" data-variant="tertiary">View</zrt-button>
        <span slot="end">${remove}</span>
      </zrt-file>
    `,
    'With an error': () => html`
      <zrt-file class="zrt-flex" icon="zip" aria-invalid="true">
        <span slot="caption">Everything we have ever written down about the holidays of the people in the bakery.zip</span>
        <span slot="end">${remove}</span>
        <span slot="error">The file is larger than 5 MB. Choose a smaller one.</span>
      </zrt-file>
    `,
    'With another icon': () => html`
      <zrt-file class="zrt-flex">
        ${glyph('lock-locked', 'start')}
        <span slot="caption">Power of attorney</span>
        <span slot="description">Sign it on paper</span>
      </zrt-file>
    `,
  },
};
