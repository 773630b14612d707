/*
 * Styles the host as a pressable surface and lays out its card as a row of glyph, text and arrow.
 */
import { css } from 'lit';

/**
 * `min-width: 0` lets the text shrink and wrap. In right-to-left pages, `scale: -1 1` mirrors the
 * arrow.
 */
export const navContainerStyles = css`
  :host {
    display: block;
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

  [part='svg'] {
    color: var(--zrt-ink-3);
  }

  :host(:dir(rtl)) [part='svg'] {
    scale: -1 1;
  }
`;
