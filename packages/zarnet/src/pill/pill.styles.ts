/*
 * Styles the pill by the attributes on its host, most of which the element sets itself: the role
 * selects the interactive look, and `checked` and `disabled` are reflected properties.
 */
import { css } from 'lit';

/**
 * The order of the rules matters. The checked, hover and disabled selectors are equally specific,
 * so the later one wins: a checked pill keeps its tint under the mouse, and a disabled one looks
 * disabled even if it is checked. The negative block margins of the slotted button let it be
 * taller than the space it takes up: 24px count as 20px, and 36px on coarse pointers as 28px.
 */
export const pillStyles = css`
  :host {
    display: inline-flex;
    align-items: center;
    gap: var(--zrt-space-4);
    min-height: 28px;
    max-width: 100%;
    padding: 3px 12px;
    border: 1px solid var(--zrt-line);
    border-radius: 14px;
    background: var(--zrt-surface-raised);
    color: var(--zrt-ink);
    font: 500 var(--zrt-font-size-small) / 1.25rem var(--zrt-font);
    overflow-wrap: anywhere;
    transition: background var(--zrt-duration);
  }

  :host(:is([role='switch'], [role='radiogroup'], [role='button'])) {
    border-color: var(--zrt-line-strong);
    background: var(--zrt-surface);
    cursor: pointer;
    user-select: none;
  }

  /* Only for devices with a mouse. On touch screens, the hover style would stay after a tap. */
  @media (hover: hover) {
    :host(:is([role='switch'], [role='radiogroup'], [role='button']):hover) {
      background: var(--zrt-surface-raised);
    }
  }

  :host([role='switch'][checked]) {
    border-color: var(--zrt-brand);
    background: var(--zrt-brand-tint);
    color: var(--zrt-brand-strong);
  }

  :host([data-variant='danger']) {
    border-color: transparent;
    background: var(--zrt-critical-tint);
    color: var(--zrt-critical);
  }

  :host([role]:is([disabled], [aria-disabled='true'])) {
    border-color: var(--zrt-line);
    background: var(--zrt-canvas);
    color: var(--zrt-ink-3);
    cursor: not-allowed;
  }

  [part~='svg'] {
    width: 16px;
    height: 16px;
    margin-inline-start: -4px;
  }

  /* Only the current state is visible. */
  ::slotted([data-state]:not([aria-checked='true'])) {
    display: none;
  }

  ::slotted(zrt-button) {
    min-width: 24px;
    min-height: 24px;
    margin-block: -2px;
    margin-inline-end: -9px;
    padding: 0;
    border-radius: 12px;
  }

  @media (pointer: coarse) {
    :host {
      min-height: 36px;
      border-radius: 18px;
    }

    ::slotted(zrt-button) {
      min-width: 36px;
      min-height: 36px;
      margin-block: -4px;
      border-radius: 18px;
    }
  }
`;
