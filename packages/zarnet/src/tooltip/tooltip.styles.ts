import { css } from 'lit';

export const tooltipStyles = css`
  button {
    position: relative;
    display: inline-flex;
    margin: -2px;
    padding: 2px;
    border: 0;
    border-radius: 50%;
    background: none;
    color: var(--zrt-ink-2);
    cursor: help;
    vertical-align: middle;
  }

  button:hover {
    color: var(--zrt-brand);
  }

  /* The glyph stays small beside a label, the finger still finds it. */
  @media (pointer: coarse) {
    button::after {
      position: absolute;
      inset: -10px;
      content: '';
    }
  }

  [part='overlay'] {
    --arrow-size: var(--beak-size);

    max-width: min(320px, calc(100vw - 16px));
    padding: var(--zrt-space-8) var(--zrt-space-12);
    border: 0;
    border-radius: var(--zrt-radius);
    background: var(--zrt-ink);
    color: var(--zrt-surface);
    font-size: var(--zrt-font-size-small);
    line-height: 1.125rem;
    overflow-wrap: break-word;
  }

  [part='content'] {
    max-height: calc(var(--max-clipped-height) - 16px);
    overflow-y: auto;
  }

  /* Closed, it can still be read: fields are described by it. */
  [part='overlay'][hidden] {
    position: absolute;
    display: block;
    width: 1px;
    height: 1px;
    margin: -1px;
    padding: 0;
    overflow: hidden;
    clip-path: inset(50%);
  }

  /* Nobody has to be able to scroll what nobody sees. */
  [part='overlay'][hidden] > [part='content'] {
    overflow: hidden;
  }
`;
