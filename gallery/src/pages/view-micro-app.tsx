/*
 * Shows the host page of a micro app, once working and once with its first GET and PUT failing.
 */
import { Host } from '../micro-app/host';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'In the page that hosts it': () => <Host workerId="w-1" />,
    'When the first load and the first save fail': () => (
      <Host workerId="w-2" failing={['GET', 'PUT']} />
    ),
  },
};
