import { phoneQuery } from '@vandrel/zarnet/widths';
import { css, unsafeCSS } from 'lit';

export const cardStyles = css`
  :host {
    border: 1px solid var(--zrt-line);
    border-radius: var(--zrt-radius-card);
    background: var(--zrt-surface);
    box-shadow: var(--zrt-shadow-card);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
  }
`;

/**
 * Styles for elements with a caption above a description. The caption can be a heading, whose own
 * font size is removed.
 */
export const captionStyles = css`
  ::slotted([slot='caption']) {
    font-size: inherit;
    font-weight: 600;
    line-height: inherit;
  }

  ::slotted([slot='description']) {
    color: var(--zrt-ink-2);
  }
`;

/**
 * Styles for elements that contain a `zrt-notification`. On phones, buttons move below the text,
 * except those with only an icon.
 */
export const actionStyles = css`
  @media ${unsafeCSS(phoneQuery)} {
    zrt-notification {
      display: grid;
      grid-template-columns: auto minmax(0, 1fr) auto;
    }

    slot[name='top-end']::slotted(:not([data-variant='compact-nobg'])) {
      grid-column: 2;
      justify-self: start;
    }
  }
`;

/** Styles for behaviour elements that provide the default label of their button. */
export const labelStyles = css`
  /* Test tools treat an element without a box and without children as hidden. */
  :host(:empty) {
    display: inline-flex;
  }
`;
