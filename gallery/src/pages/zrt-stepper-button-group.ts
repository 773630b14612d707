/*
 * Shows the button group with both directions, with only the next one, and with several buttons on
 * one side. Slot names that end in prev or next tie each caption, description and button to its
 * direction.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/stepper-button-group';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * Shared by the first two states. The button is described by the caption's id, next-stage, so the
 * two must change together.
 */
const nextStage = html`
  <span slot="caption-next" id="next-stage">Next up:</span>
  <span slot="description-next">Review</span>
  <zrt-button slot="bottom-next" data-variant="primary" aria-describedby="next-stage">Continue</zrt-button>
`;

/**
 * A wrapping div takes the slot for a pair of buttons, so the buttons need no slot of their own.
 */
export const page: Page = {
  states: {
    'Both ways': () => html`
      <zrt-stepper-button-group class="zrt-flex">
        <span slot="caption-prev" id="previous-stage">Return to:</span>
        <span slot="description-prev">Add people</span>
        <zrt-button slot="bottom-prev" aria-describedby="previous-stage">Back</zrt-button>
        ${nextStage}
      </zrt-stepper-button-group>
    `,
    'First stage': () =>
      html`<zrt-stepper-button-group class="zrt-flex">${nextStage}</zrt-stepper-button-group>`,
    'Several buttons': () => html`
      <zrt-stepper-button-group class="zrt-flex">
        <zrt-button slot="bottom-prev">Back</zrt-button>
        <div slot="bottom-next" class="zrt-button-group">
          <zrt-button data-variant="tertiary">Cancel</zrt-button>
          <zrt-button data-variant="primary">Save</zrt-button>
        </div>
      </zrt-stepper-button-group>
    `,
  },
};
