import { css } from 'lit';

export const navContainerStyles = css`
  :host {
    display: block;
    border: 1px solid var(--zrt-line);
    border-radius: var(--zrt-radius-card);
    background: var(--zrt-surface);
    box-shadow: var(--zrt-shadow-card);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 20px var(--zrt-font);
    cursor: pointer;
    -webkit-tap-highlight-color: transparent;
    transition: background var(--zrt-duration);
  }

  :host(:hover) {
    background: var(--zrt-surface-raised);
  }

  :host(:active) {
    background: var(--zrt-brand-tint);
  }

  .card {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-12);
    padding: var(--zrt-space-16);
    border-radius: inherit;
  }

  .text {
    flex: 1;
    min-width: 0;
    overflow-wrap: anywhere;
  }

  .text ::slotted(*) {
    display: block;
  }

  ::slotted([slot='start']) {
    flex: none;
    color: var(--zrt-brand);
  }

  ::slotted([slot='caption']) {
    font-size: inherit;
    font-weight: 600;
    line-height: inherit;
  }

  ::slotted([slot='description']) {
    color: var(--zrt-ink-2);
  }

  [part='svg'] {
    color: var(--zrt-ink-3);
  }

  :host(:dir(rtl)) [part='svg'] {
    scale: -1 1;
  }
`;
