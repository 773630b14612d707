/*
 * Shows toasts that a button opens, and one that is open from the start.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/toast';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * Finds the toast through the button's parent, so both must stay in the same container.
 */
const showToast = ({ currentTarget }: Event) =>
  (currentTarget as Element).parentElement!.querySelector('zrt-toast')!.show();
/**
 * Returns a function, so the calls below draw nothing until that state is drawn.
 */
const state = (variant: string, message: string) => () =>
  html`
  <zrt-button @click=${showToast}>Show</zrt-button>
  <zrt-toast data-variant=${variant}>${message}</zrt-toast>
`;

export const page: Page = {
  states: {
    Neutral: state('', 'Your report is in the queue.'),
    Affirmative: state('affirmative', 'Address removed.'),
    'Shown when drawn': () =>
      html`<zrt-toast open data-variant="success">Schedule published.</zrt-toast>`,
  },
};
