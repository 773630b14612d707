import { type CSSResultGroup, css } from 'lit';

/** First in the styles of every element: what all of them share inside their shadow roots. */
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

  /* The page's own rule for hosts wins over any here: an element changes the two properties instead. */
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

/** The same for elements that draw no box of their own: what stands in them is laid out as if they were not there. */
export const boxlessStyles: CSSResultGroup = [
  elementStyles,
  css`
    :host {
      display: contents;
    }
  `,
];

/** Declarations for a turning ring, which says that something goes on. */
export const spinnerStyles = css`
  flex: none;
  width: 16px;
  height: 16px;
  border: 2px solid color-mix(in srgb, currentcolor 30%, transparent);
  border-block-start-color: currentcolor;
  border-radius: 50%;
  animation: turn var(--zrt-duration-turn) linear infinite;
`;
