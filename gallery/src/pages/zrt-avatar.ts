/*
 * Shows avatars with a picture, with initials, and with initials as the fallback for a picture
 * that fails.
 */
import '@vandrel/zarnet/avatar';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * Embedded as a data URL, so no request is needed. The encoding matters: a bare # in a color would
 * start the fragment and cut the picture short.
 */
const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><path fill="#e8a317" d="M0 0h8v8H0z"/><circle fill="#fff" cx="4" cy="3" r="1.5"/><circle fill="#fff" cx="4" cy="8" r="3"/></svg>')}`;
const initials = (color: number) =>
  html`<span class="fallback color-${color}" title="Marisol Alvarez">MA</span>`;

export const page: Page = {
  states: {
    Pictures: () => html`
      <zrt-avatar src=${picture} alt="Marisol Alvarez"></zrt-avatar>
      <zrt-avatar class="square" src=${picture} alt="Juniper &amp; Finch Bakery"></zrt-avatar>
      <zrt-avatar data-size="small" src=${picture} alt="Marisol Alvarez"></zrt-avatar>
    `,
    // One avatar for each of the color classes 1 to 5.
    Initials: () =>
      html`${[1, 2, 3, 4, 5].map((color) => html`<zrt-avatar class="circle" data-size="medium">${initials(color)}</zrt-avatar>`)}`,
    'A picture that cannot be loaded': () =>
      html`<zrt-avatar src="data:," alt="Marisol Alvarez">${initials(1)}</zrt-avatar>`,
  },
};
