/*
 * Shows a frame with several messages, one visible at a time. The first render hides all but the
 * first; after that, the pager's event reaches showMessage, which sets hidden on the elements
 * directly, outside of lit. The pages of the pager and the counts of the summary are written out
 * in the template, so they have to follow the array: three pages, two errors, one warning.
 */
import '@vandrel/quon/message';
import '@vandrel/quon/multiple-message';
import '@vandrel/quon/multiple-message-summary';
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/pager';
import { html } from 'lit';
import type { Page } from '../page';

const messages = [
  {
    variant: 'error',
    caption: 'The bank account is missing',
    description: 'Add one before you submit the payroll.',
  },
  {
    variant: 'error',
    caption: 'Check the withholding of Samir Farouk',
    description: '104 percent is more than he earns.',
  },
  {
    variant: 'warning',
    caption: 'Two punches are missing',
    description: 'Anika Chowdhury has no time out on December 9.',
  },
];

/** Shows one message at a time, as a page has to do it itself. The pager selects the message. */
const showMessage = ({ currentTarget, detail: pageIndex }: CustomEvent<number>) => {
  // The search starts at the pager and goes up, so messages in another frame are left alone.
  const frame = (currentTarget as Element).closest('quon-multiple-message')!;
  // The index counts from zero: page index 1 shows the message about the withholding and hides the
  // ones before and after it.
  for (const [index, message] of frame.querySelectorAll('quon-message').entries())
    message.hidden = index !== pageIndex;
};
/**
 * The dot sets open as a property, so false arrives as a boolean and not as text.
 */
const messageFrame = ({ open }: { open: boolean }) => html`
  <quon-multiple-message class="zrt-flex">
    ${messages.map(
      ({ variant, caption, description }, index) => html`
        <quon-message data-variant=${variant} ?hidden=${index > 0}>
          <span slot="caption">${caption}</span><span slot="description">${description}</span>
          <zrt-button slot="top-end" data-variant="primary">Go there</zrt-button>
        </quon-message>
      `,
    )}
    <zrt-pager slot="bottom-start" data-variant="minimal" variant="minimal" pages="3" @zrtEventPagerPageChange=${showMessage}></zrt-pager>
    <quon-multiple-message-summary slot="bottom-end" error="2" warning="1" .open=${open}></quon-multiple-message-summary>
  </quon-multiple-message>
`;

export const page: Page = {
  states: {
    'One message at a time': () => messageFrame({ open: true }),
    Closed: () => messageFrame({ open: false }),
    'A single message': () => html`
      <quon-multiple-message class="zrt-flex">
        <quon-message data-variant="error">
          <span slot="caption">Sorry, something went wrong</span><span slot="description">Check back later.</span>
        </quon-message>
      </quon-multiple-message>
    `,
  },
};
