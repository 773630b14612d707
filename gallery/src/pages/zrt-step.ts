/*
 * Makes a state for each step status, with the status itself as title. The step sits in an element
 * with the role list.
 */
import '@vandrel/zarnet/step';
import { html } from 'lit';
import type { Page } from '../page';

const statuses = ['complete', 'active', 'incomplete'] as const;

export const page: Page = {
  states: Object.fromEntries(
    statuses.map((status) => [
      status,
      () => html`
        <div role="list">
          <zrt-step status=${status}>
            <span slot="caption">Enter pay</span>
            <span slot="description">Hours and amounts</span>
          </zrt-step>
        </div>
      `,
    ]),
  ),
};
