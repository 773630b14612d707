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

  /* On touch screens, the area that reacts is larger than the icon. */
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

  /* While the tooltip is closed, screen readers can still read it as the description of a field. */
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

  /* Otherwise the hidden text could get the focus as a scrollable region. */
  [part='overlay'][hidden] > [part='content'] {
    overflow: hidden;
  }
`;
