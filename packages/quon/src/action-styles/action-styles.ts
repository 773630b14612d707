import { css } from 'lit';

/** For elements that draw a `zrt-notification`: on a phone its buttons go below the text, except those that are just a glyph. */
export const actionStyles = css`
  @media (max-width: 600px) {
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
