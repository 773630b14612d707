import '@vandrel/quon/lazyload-host';
import { html } from 'lit';
import { answerLazyload } from '../hosted';
import type { Page } from '../page';

const state = (component: string) => () =>
  html`
  <div class="zrt-flex" @lazyload=${answerLazyload}><quon-lazyload component=${component} .args=${[{ year: 2025 }]}></quon-lazyload></div>
`;

export const page: Page = {
  states: {
    Loaded: state('Payroll summary'),
    'On its way': state('slow'),
    Failed: state('broken'),
  },
};
