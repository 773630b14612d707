/*
 * Shows one header element in five settings: a page, a drawer, a card, a progress display and
 * messages. They differ in what they put into its slots: the breadcrumb goes to the top, an avatar
 * or a toggle to the start, buttons to the end and progress to the bottom. In the card,
 * aria-controls on the toggle has to match the id of the content below the header.
 */
import '@vandrel/quon/close-behavior';
import '@vandrel/quon/header';
import '@vandrel/quon/progress-indicator';
import '@vandrel/zarnet/avatar';
import '@vandrel/zarnet/breadcrumb';
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/expand-collapse-behavior';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * The template carries its own slot, so it goes straight into a header and needs no wrapper.
 */
const close = html`<zrt-button slot="end" data-variant="compact-nobg"><quon-close-behavior></quon-close-behavior></zrt-button>`;

/**
 * Makes a header with a caption and nothing else. The variant becomes an attribute, and the state
 * with the message types calls this once for each of its four variants.
 */
const message = (variant: string, caption: string) =>
  html`<quon-header data-variant=${variant}><h3 slot="caption">${caption}</h3></quon-header>`;

/**
 * The progress value and its label are written separately and have to agree: 3 of 12 steps is a
 * quarter, hence 25.
 */
export const page: Page = {
  states: {
    'For a page': () => html`
      <quon-header class="universal-header zrt-flex">
        <zrt-breadcrumb slot="top" aria-label="Breadcrumb">
          <ol><li><zrt-button role="link">Retirement</zrt-button></li><li>Employee data</li></ol>
        </zrt-breadcrumb>
        <h1 slot="caption">Payroll for Dec 7 – Dec 20</h1>
        <span slot="description">Check date Wednesday, December 30 · submit by Monday 5:00 pm</span>
        <zrt-button slot="end">Add payees</zrt-button>
        <zrt-button slot="end" data-variant="primary">Review and submit</zrt-button>
      </quon-header>
    `,
    'For a drawer': () => html`
      <quon-header class="zrt-flex">
        <zrt-avatar slot="start" data-size="small"><span class="fallback">SF</span></zrt-avatar>
        <h3 slot="caption">Samir Farouk</h3>
        <span slot="description">Baker since March 2021</span>
        ${close}
      </quon-header>
    `,
    'For a card that can be closed': () => html`
      <div class="zrt-container zrt-flex">
        <quon-header>
          <zrt-button slot="start" data-variant="compact-nobg" aria-controls="gallery-exceptions">
            <zrt-expand-collapse-behavior open></zrt-expand-collapse-behavior>
          </zrt-button>
          <h3 slot="caption">Exceptions</h3>
          <span slot="description">Two of them need you</span>
        </quon-header>
        <div id="gallery-exceptions" class="zrt-container-content">Samir Farouk has no time out on December 9.</div>
      </div>
    `,
    'With progress': () => html`
      <quon-header class="zrt-flex">
        <h3 slot="caption">Annual report</h3>
        <quon-progress-indicator slot="bottom" stacked value="25"><span slot="label">3 of 12 steps completed</span></quon-progress-indicator>
      </quon-header>
    `,
    'Message types': () => html`
      <div>
        ${message('error', 'The payroll was not submitted')} ${message('warning', 'Two punches are missing')}
        ${message('info', 'The office is closed on Thursday')} ${message('success', 'The payroll is submitted')}
      </div>
    `,
  },
};
