/*
 * Shows a plain tree item and one whose --zrt-selected holds just a CSS comment, which sets the
 * property to an empty value.
 */
import '@vandrel/zarnet/tree';
import '@vandrel/zarnet/treeitem';
import { html } from 'lit';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Plain, and marked as selected': () => html`
      <zrt-tree aria-label="Organisation">
        <zrt-treeitem>Bakery</zrt-treeitem>
        <zrt-treeitem style="--zrt-selected: /* true */;">Office</zrt-treeitem>
      </zrt-tree>
    `,
  },
};
