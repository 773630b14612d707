/*
 * Shows the button in its variants and with the attributes that change its look or its behavior.
 * Most states run through the same list of variants, so that a condition can be compared across
 * them.
 */
import '@vandrel/zarnet/button';
import { html } from 'lit';
import { glyph } from '../glyph';
import type { Page } from '../page';

/**
 * The container variant is left out, as it is meant for a whole card and has a state of its own.
 */
const variants = ['primary', 'secondary', 'tertiary', 'inline', 'compact', 'compact-nobg'];

export const page: Page = {
  states: {
    Variants: () =>
      html`${variants.map((variant) => html`<zrt-button data-variant=${variant}>Review</zrt-button>`)}`,
    'With a glyph': () => html`
      ${variants.map((variant) => html`<zrt-button data-variant=${variant}>${glyph('print-printer')} Print</zrt-button>`)}
      <zrt-button data-variant="compact-nobg" aria-label="More actions">${glyph('dots-three')}</zrt-button>
      <zrt-button data-variant="compact" aria-label="Close">${glyph('cross-close')}</zrt-button>
    `,
    // The attribute is separate from the variant, so it combines with each of them.
    Destructive: () =>
      html`${variants.map((variant) => html`<zrt-button data-variant=${variant} data-destructive>Delete</zrt-button>`)}`,
    // Uses the disabled attribute, while the next state sets aria-disabled, which tells assistive
    // technology that the button is unavailable but by itself doesn't take it out of the tab
    // order.
    Disabled: () =>
      html`${variants.map((variant) => html`<zrt-button data-variant=${variant} disabled>Submit</zrt-button>`)}`,
    'Unavailable, but in the tab order': () =>
      html`${variants.map((variant) => html`<zrt-button data-variant=${variant} aria-disabled="true">Submit</zrt-button>`)}`,
    // Only the attribute marks the button as busy here; there is no indicator inside.
    Busy: () =>
      html`${variants.map((variant) => html`<zrt-button data-variant=${variant} aria-busy="true">Saving</zrt-button>`)}`,
    'In running text': () => html`
      <p>The payroll is ready. <zrt-button data-variant="inline">Show the payees</zrt-button> or go back to <zrt-button role="link">Payroll</zrt-button>.</p>
    `,
    'A card that is one button': () => html`
      <zrt-button data-variant="container" class="zrt-flex">
        ${glyph('data-money-usdollar')} <span class="zrt-flex">Employee resources</span> ${glyph('arrow-line-right')}
      </zrt-button>
    `,
    'A long text': () =>
      html`<zrt-button data-variant="primary">Review the payroll for December 7 to December 20 and submit it to the bank</zrt-button>`,
    'Only as wide as needed': () => html`<zrt-button data-shrink>OK</zrt-button>`,
  },
};
