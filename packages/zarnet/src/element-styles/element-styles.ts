import { type CSSResultGroup, css } from 'lit';

/** Styles that all elements share in their shadow roots. They must be the first in the list. */
export const elementStyles = css`
  :host([hidden]) {
    display: none !important;
  }

  :host,
  *,
  ::before,
  ::after {
    box-sizing: border-box;
  }

  /* The page's focus styles override styles for :host. Elements change these two properties
     instead. */
  :focus-visible {
    outline: var(--zrt-focus-edge);
    outline-offset: -1px;
    box-shadow: var(--zrt-focus-ring);
  }

  [zrt-glyph] {
    flex: none;
    width: 20px;
    height: 20px;
    vertical-align: middle;
  }

  @keyframes turn {
    to {
      rotate: 1turn;
    }
  }

  .sr-only {
    position: absolute;
    width: 1px;
    height: 1px;
    margin: -1px;
    overflow: hidden;
    clip-path: inset(50%);
    white-space: nowrap;
  }
`;

/**
 * Styles for elements without a box of their own. Their content is laid out as if the element
 * didn't exist.
 */
export const boxlessStyles: CSSResultGroup = [
  elementStyles,
  css`
    :host {
      display: contents;
    }
  `,
];

/** Styles of a rotating ring that shows that something is loading. */
export const spinnerStyles = css`
  flex: none;
  width: 16px;
  height: 16px;
  border: 2px solid color-mix(in srgb, currentcolor 30%, transparent);
  border-block-start-color: currentcolor;
  border-radius: 50%;
  animation: turn var(--zrt-duration-turn) linear infinite;
`;
