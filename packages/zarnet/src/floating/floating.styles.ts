import { css } from 'lit';

/**
 * Styles of all floating panels. The panel has the part name `overlay`, and its optional arrow has
 * `arrow`.
 */
export const floatingStyles = css`
  [part~='overlay'] {
    --arrow-size: 10px;

    position: fixed;
    /* For browsers without a top layer. */
    z-index: 100;
    inset: auto;
    width: max-content;
    max-width: calc(100vw - 16px);
    height: auto;
    margin: 0;
    padding: var(--zrt-space-4);
    overflow: visible;
    border: 1px solid var(--zrt-line);
    border-radius: var(--zrt-radius-card);
    background: var(--zrt-surface);
    box-shadow: var(--zrt-shadow-floating);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
    text-align: start;
    white-space: normal;
    cursor: auto;
    animation: appear var(--zrt-duration) ease-out;
  }

  [part~='overlay'][hidden] {
    display: none;
  }

  [part~='overlay']:focus-visible {
    outline: none;
    box-shadow: var(--zrt-shadow-floating);
  }

  /* Only the property of the current side, such as --top, is set. The three other values are
     invalid. */
  [part~='arrow'] {
    --half: calc(var(--arrow-size) / -2);
    --turn-above: var(--top) 225deg;
    --turn-below: var(--bottom) 45deg;
    --turn-left: var(--left) 135deg;
    --turn-right: var(--right) -45deg;

    position: absolute;
    z-index: -1;
    top: var(--y, var(--bottom) var(--half));
    right: var(--left) var(--half);
    bottom: var(--top) var(--half);
    left: var(--x, var(--right) var(--half));
    width: var(--arrow-size);
    height: var(--arrow-size);
    border: inherit;
    border-right: 0;
    border-bottom: 0;
    background: inherit;
    rotate: var(--turn-above, var(--turn-below, var(--turn-left, var(--turn-right))));
  }

  @keyframes appear {
    from {
      opacity: 0;
    }
  }
`;
