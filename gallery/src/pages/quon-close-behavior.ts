/*
 * Shows the close behavior in a button without a text, with one, and in the header of a modal
 * dialog that another button opens.
 */
import '@vandrel/quon/close-behavior';
import '@vandrel/quon/header';
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/dialog';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * Takes the element right after the button for the dialog, so no other element may come between
 * them in the template. currentTarget is the button with the listener, even if the click lands on
 * something inside it.
 */
const open = ({ currentTarget }: Event) => {
  const dialog = (currentTarget as Element)
    .nextElementSibling as HTMLElementTagNameMap['zrt-dialog'];
  dialog.open = true;
};

export const page: Page = {
  states: {
    'Without a text': () => html`
      <zrt-button data-variant="compact-nobg"><quon-close-behavior></quon-close-behavior></zrt-button>
    `,
    'With a text': () =>
      html`<zrt-button><quon-close-behavior>Back to payroll</quon-close-behavior></zrt-button>`,
    'In a dialog': () => html`
      <zrt-button @click=${open}>Open</zrt-button>
      <zrt-dialog modal class="zrt-container">
        <quon-header>
          <h3 slot="caption">Who can sign</h3>
          <zrt-button slot="end" data-variant="compact-nobg"><quon-close-behavior></quon-close-behavior></zrt-button>
        </quon-header>
        <div class="zrt-container-content">An officer of the company, or whoever has a power of attorney.</div>
      </zrt-dialog>
    `,
  },
};
