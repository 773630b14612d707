import { css } from 'lit';

export const menuitemStyles = css`
  :host {
    --zrt-focus-ring: inset 0 0 0 2px var(--zrt-brand);

    display: flex;
    align-items: center;
    gap: var(--zrt-space-8);
    min-height: 36px;
    padding: var(--zrt-space-8) var(--zrt-space-12);
    border-radius: var(--zrt-radius);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
    text-align: start;
    cursor: pointer;
    user-select: none;
    -webkit-tap-highlight-color: transparent;
  }

  :host(:is(:hover, :focus, [aria-expanded='true'])) {
    background: var(--zrt-brand-tint);
  }

  :host([data-destructive]) {
    color: var(--zrt-critical);
  }

  :host([data-destructive]:is(:hover, :focus)) {
    background: var(--zrt-critical-tint);
  }

  :host([aria-disabled='true']) {
    background: none;
    color: var(--zrt-ink-3);
    cursor: not-allowed;
  }

  span {
    flex: 1;
    min-width: 0;
    overflow-wrap: anywhere;
  }

  i {
    display: flex;
    margin-inline-end: -6px;
    color: var(--zrt-ink-2);
  }

  :host(:dir(rtl)) i {
    scale: -1 1;
  }

  @media (pointer: coarse) {
    :host {
      min-height: 44px;
    }
  }
`;
