/*
 * Shows overlays that are open from the start, one for each placement, and closed ones for each
 * pair of placement and alignment.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/overlay';
import '@vandrel/zarnet/trigger-events';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * One template can be rendered in many places, since lit makes separate nodes for each use.
 */
const text = html`<p slot="overlay" class="zrt-container-content">December 7 to December 20</p>`;
/**
 * The literal types kept by "as const" feed the parameter types of closed, so a value added here
 * is accepted there too.
 */
const placements = ['above', 'below', 'beside'] as const;
const alignments = ['flush', 'center', 'end'] as const;

/**
 * The id joins both values, as in above-flush, so each of the nine trigger elements refers to its
 * own button.
 */
const closed = (
  placement: (typeof placements)[number],
  alignment: (typeof alignments)[number],
) => html`
  <zrt-overlay .placement=${placement} .alignment=${alignment} offset="4">
    <zrt-button slot="trigger" id="${placement}-${alignment}">${placement}, ${alignment}</zrt-button>
    <zrt-trigger-events for="${placement}-${alignment}" events="click"></zrt-trigger-events>
    ${text}
  </zrt-overlay>
`;

export const page: Page = {
  states: {
    'Open, with a pointer': () => html`
      <div style="display: flex; flex-wrap: wrap; gap: 120px 140px; padding: 60px 72px">
        ${placements.map((placement) => html`<zrt-overlay open arrow .placement=${placement} alignment="center" offset="8"><zrt-button slot="trigger">${placement}</zrt-button>${text}</zrt-overlay>`)}
      </div>
    `,
    'On each side, in line with each edge': () => html`
      ${placements.flatMap((placement) => alignments.map((alignment) => closed(placement, alignment)))}
    `,
  },
};
