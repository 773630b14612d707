/*
 * Builds a tree with checkboxes from small helpers: a leaf wraps a row, and a branch adds a button
 * and a nested tree to it. A branch takes its finished items as an argument, so the tree is put
 * together from the inside out.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/expand-collapse-behavior';
import '@vandrel/zarnet/tree';
import '@vandrel/zarnet/treeitem';
import { html, type TemplateResult } from 'lit';
import type { Page } from '../page';

const row = (id: string, name: string) => html`
  <input slot="start" type="checkbox" id="gallery-${id}" /><label for="gallery-${id}">${name}</label>
`;
/**
 * The button refers to its tree by an id such as gallery-below-bakery, so ids must not repeat.
 * Pastry starts closed, because only Bakery passes open.
 */
const branch = (id: string, name: string, items: TemplateResult, { open = false } = {}) => html`
  <zrt-treeitem class="selectable">
    <zrt-button slot="start" data-variant="compact-nobg" aria-controls="gallery-below-${id}">
      <zrt-expand-collapse-behavior ?open=${open}></zrt-expand-collapse-behavior>
    </zrt-button>
    ${row(id, name)}
    <zrt-tree slot="nested" id="gallery-below-${id}">${items}</zrt-tree>
  </zrt-treeitem>
`;
const leaf = (id: string, name: string) =>
  html`<zrt-treeitem class="selectable">${row(id, name)}</zrt-treeitem>`;

const pastryDepartment = branch('pastry', 'Pastry', leaf('cakes', 'Cakes'));
const bakeryDepartments = html`${leaf('bread', 'Bread')}${pastryDepartment}`;

export const page: Page = {
  states: {
    'With branches': () => html`
      <zrt-tree aria-label="Organisation">
        ${branch('bakery', 'Bakery', bakeryDepartments, { open: true })}
        ${leaf('office', 'Office')}
      </zrt-tree>
    `,
  },
};
