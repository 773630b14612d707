/*
 * Shows the stepper with few and many steps, at several positions and in a narrow place. Each
 * state picks a list of captions and a current index, from which the status of every step follows.
 */
import '@vandrel/zarnet/step';
import '@vandrel/zarnet/stepper';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * For the payroll captions and a current index of 1, Start is complete, Enter pay is active, and
 * Review and Submit are incomplete.
 */
const statusOf = (index: number, currentIndex: number) => {
  if (index < currentIndex) return 'complete';
  return index === currentIndex ? 'active' : 'incomplete';
};
/**
 * All steps get the same description, and a falsy one draws no span.
 */
const steps = (captions: string[], currentIndex: number, description = '') =>
  captions.map(
    (caption, index) => html`
      <zrt-step status=${statusOf(index, currentIndex)}>
        <span slot="caption">${caption}</span>
        ${description && html`<span slot="description">${description}</span>`}
      </zrt-step>
    `,
  );
const payroll = ['Start', 'Enter pay', 'Review', 'Submit'];
/**
 * At index 3 "Changed information" is active, with three steps before it and two after.
 */
const upload = [
  'Upload the file',
  'Select employees',
  'Added information',
  'Changed information',
  'Review and send',
  'Confirmation',
];

export const page: Page = {
  states: {
    'In the middle': () => html`<zrt-stepper class="zrt-flex">${steps(payroll, 1)}</zrt-stepper>`,
    'With descriptions': () =>
      html`<zrt-stepper class="zrt-flex">${steps(payroll, 2, 'Two minutes')}</zrt-stepper>`,
    'More than fit': () => html`<zrt-stepper class="zrt-flex">${steps(upload, 3)}</zrt-stepper>`,
    'Manual, more than fit': () =>
      html`<zrt-stepper class="zrt-flex" manual>${steps(upload, 3)}</zrt-stepper>`,
    'In a narrow place': () =>
      html`<zrt-stepper style="width: min(320px, 100%)">${steps(payroll, 1)}</zrt-stepper>`,
  },
};
