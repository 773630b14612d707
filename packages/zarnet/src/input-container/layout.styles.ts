import { css, unsafeCSS } from 'lit';
import { phoneQuery } from '../widths/widths';

const upTo12 = (rule: (count: number) => string) =>
  unsafeCSS(Array.from({ length: 12 }, (_, index) => rule(index + 1)).join('\n'));

/** Styles for the layout of choices in a group, and of the containers in a form. */
export const layoutStyles = css`
  [part='container'] {
    display: flex;
    flex-wrap: wrap;
    align-items: baseline;
    gap: var(--zrt-space-8) var(--zrt-space-16);
  }

  :host([data-align='top']) [part='container'] {
    align-items: start;
  }

  [part='container'] ::slotted(label) {
    display: flex;
    align-items: start;
    gap: var(--zrt-space-8);
  }

  :host([data-layout='column']) [part='container'] {
    display: grid;
    grid-template-columns: auto minmax(0, 1fr);
    align-items: start;
    column-gap: var(--zrt-space-8);
  }

  :host([data-layout='column']) ::slotted(*) {
    grid-column: 1 / -1;
  }

  /* For check boxes and radio buttons with the label next to them, not around them. */
  :host([data-layout='column']) ::slotted(:is([type='checkbox'], [type='radio'])) {
    grid-column: 1;
  }

  :host([data-layout='column']) ::slotted(label[for]) {
    grid-column: 2;
  }

  /* Uses the requested number of columns, or fewer if they would be too narrow. */
  :host([data-columns]:not([data-layout='column'])) [part='container'] {
    display: grid;
    row-gap: var(--zrt-space-12);
    grid-template-columns: repeat(auto-fill, minmax(max(8.75rem, (100% - (var(--columns) - 1) * var(--zrt-space-16)) / var(--columns)), 1fr));
  }

  /* Keeps each check box or radio button next to its label. A row has the requested number of
     pairs, or as many as fit. */
  :host(:not([data-layout='column'])) .pairs[part='container'] {
    --pair: (100% + var(--zrt-space-8)) / var(--columns, 12);

    display: grid;
    gap: var(--zrt-space-8);
    grid-template-columns: repeat(auto-fit, 20px minmax(max(7.5rem, var(--pair) - 20px - 2 * var(--zrt-space-8)), max-content));
    align-items: start;
  }

  .pairs ::slotted(label) {
    display: block;
  }

  .stacked[part='container'] {
    --columns: 1;
  }

  .stacked ::slotted(:is(p, small)) {
    grid-column: 2;
    color: var(--zrt-ink-2);
  }

  :host([data-grouping-shown]) [part='container'] {
    padding: var(--zrt-space-12) var(--zrt-space-16);
    border: 1px solid var(--edge);
    border-radius: var(--zrt-radius);
  }

  :host([data-fullrow]) {
    grid-column: 1 / -1;
  }

  ${upTo12((count) => `:host([data-columns='${count}']) { --columns: ${count}; }`)}

  /* Not on phones, where the label stays above the control. */
  @media not all and ${unsafeCSS(phoneQuery)} {
    :host([data-layout='horizontal']) .field {
      display: grid;
      grid-template-columns: minmax(0, 1fr) minmax(0, 2fr);
      align-items: center;
      column-gap: var(--zrt-space-16);
    }

    :host([data-layout='horizontal']) ::slotted([slot='label']) {
      margin: 0;
    }

    :host([data-layout='horizontal']) :is([part='input'], [part='container']),
    :host([data-layout='horizontal']) .field > slot::slotted(*) {
      grid-column: 2;
    }

    ${upTo12((at) => `:host([data-row='${at}']), ::slotted([data-row='${at}']) { grid-row: ${at}; }`)}
    ${upTo12((at) => `:host([data-col='${at}']), ::slotted([data-col='${at}']) { grid-column-start: ${at}; }`)}
    ${upTo12((count) => `:host([data-colspan='${count}']), ::slotted([data-colspan='${count}']) { grid-column-end: span ${count}; }`)}
  }
`;
