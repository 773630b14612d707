/*
 * Renders a lazy loading element in a div that passes lazyload events to answerWithCard. The
 * states differ in nothing but the component's name.
 */
import '@vandrel/quon/lazyload';
import { html } from 'lit';
import { answerWithCard } from '../answer-with-card';
import type { Page } from '../page';

const state = (component: string) => () =>
  html`
  <div class="zrt-flex" @lazyload=${answerWithCard}><quon-lazyload component=${component} .args=${[{ year: 2025 }]}></quon-lazyload></div>
`;

export const page: Page = {
  states: {
    Loaded: state('Payroll summary'),
    Loading: state('slow'),
    Failed: state('broken'),
  },
};
