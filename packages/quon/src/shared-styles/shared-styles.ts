import { phoneQuery } from '@vandrel/zarnet/widths';
import { css, unsafeCSS } from 'lit';

/** For elements that are a card of their own. */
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

/** For elements with a caption over a description. The page may put a heading there, which brings a size of its own. */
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

/** For elements that draw a `zrt-notification`: on a phone its buttons go below the text, except those that are just a glyph. */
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

/** For behaviour elements that label their control where the page does not. */
export const labelStyles = css`
  /* Tests that look for a control by its name take an element without a box and without children for hidden. */
  :host(:empty) {
    display: inline-flex;
  }
`;
