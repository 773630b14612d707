/*
 * Lays out the pager in one row and removes parts of it as space gets scarce. Narrow screens first
 * lose the word before the field, then the buttons for the first and last page. The minimal
 * variant shows the page as plain text instead of a field.
 */
import { css } from 'lit';

/**
 * Matches the property, which is reflected, and the data attribute. It is a `css` result because
 * Lit rejects plain strings inside `css`.
 */
const minimal = css`:host(:is([variant='minimal'], [data-variant='minimal']))`;

/**
 * The minimal rules are more specific than those in the media queries, so that variant keeps its
 * own padding on narrow screens.
 */
export const pagerStyles = css`
  :host {
    display: inline-flex;
    /* Wraps only if enlarged text doesn't fit. */
    flex-wrap: wrap;
    flex-shrink: 0;
    align-items: center;
    gap: var(--zrt-space-4);
    max-width: 100%;
    color: var(--zrt-ink-2);
    font-variant-numeric: tabular-nums;
    white-space: nowrap;
  }

  .place {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-8);
    padding-inline: var(--zrt-space-8);
  }

  input {
    min-width: 0;
    height: 32px;
    padding: 0;
    border: 1px solid var(--zrt-line-strong);
    border-radius: var(--zrt-radius);
    background: var(--zrt-surface);
    color: var(--zrt-ink);
    font: inherit;
    text-align: center;
  }

  .number {
    display: none;
  }

  ${minimal} :is(.first, .last, .word, input) {
    display: none;
  }

  ${minimal} .number {
    display: inline;
  }

  ${minimal} .place {
    padding-inline: var(--zrt-space-4);
  }

  [aria-disabled='true'] [part~='svg'] {
    opacity: 0.4;
  }

  :host(:dir(rtl)) [part~='directional'] {
    scale: -1 1;
  }

  @media (pointer: coarse) {
    :host {
      gap: 0;
    }

    input {
      height: 40px;
      /* With smaller text, phones would zoom in when the user types. */
      font-size: 1rem;
    }
  }

  @media (max-width: 28em) {
    .word {
      display: none;
    }

    .place {
      gap: var(--zrt-space-4);
      padding-inline: 0;
    }
  }

  /* Without these buttons, users can still enter the number of the first or last page. */
  @media (max-width: 22.5em) {
    .first,
    .last {
      display: none;
    }
  }
`;
