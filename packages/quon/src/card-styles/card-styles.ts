import { css } from 'lit';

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
