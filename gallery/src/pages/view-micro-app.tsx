import { Host } from '../micro-app/host';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'In the page that hosts it': () => <Host workerId="w-1" />,
    'When its first request fails': () => <Host workerId="w-2" failures={1} />,
  },
};
