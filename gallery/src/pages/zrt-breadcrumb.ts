/*
 * Shows a breadcrumb as a path of links that ends with the current page, and as a single step
 * back.
 */
import '@vandrel/zarnet/breadcrumb';
import '@vandrel/zarnet/button';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * The last entry of the path is plain text with aria-current, because it leads nowhere; the single
 * step has no such entry.
 */
export const page: Page = {
  states: {
    'Links and this page': () => html`
      <zrt-breadcrumb aria-label="Breadcrumb">
        <ol>
          <li><zrt-button role="link">Reports</zrt-button></li>
          <li><zrt-button role="link">Payroll</zrt-button></li>
          <li aria-current="page">Payroll register</li>
        </ol>
      </zrt-breadcrumb>
    `,
    'One step back': () => html`
      <zrt-breadcrumb aria-label="Back"><ol><li><zrt-button role="link">Company directory</zrt-button></li></ol></zrt-breadcrumb>
    `,
  },
};
