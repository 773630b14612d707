import { css, unsafeCSS } from 'lit';
import { ArrowDown } from '../glyphs/glyphs';

const arrow = unsafeCSS(encodeURIComponent(ArrowDown.replace('currentColor', '#52606d')));

export const formFieldStyles = css`
  :host {
    display: block;
    min-width: 0;
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
  }

  .content {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-8);
  }

  .controls {
    display: grid;
    flex: 1;
    gap: var(--zrt-space-12);
    min-width: 0;
  }

  ::slotted([slot='error']) {
    margin-block-start: var(--zrt-space-4);
  }

  /* For controls without an input container. */
  .controls ::slotted(:is(input, select, textarea)) {
    width: 100%;
    min-height: 38px;
    padding: 8px 11px;
    border: 1px solid var(--zrt-line-strong);
    border-radius: var(--zrt-radius);
    background: var(--zrt-surface);
    color: inherit;
    font: inherit;
  }

  .controls ::slotted(:is([type='checkbox'], [type='radio'], [type='range'])) {
    width: auto;
    min-height: 0;
    border: 0;
  }

  .controls ::slotted(select:not([multiple], [size])) {
    appearance: none;
    padding-inline-end: 36px;
    background: var(--zrt-surface) url('data:image/svg+xml,${arrow}') no-repeat right 11px center / 20px;
  }

  :host(:dir(rtl)) .controls ::slotted(select) {
    background-position-x: left 11px;
  }

  .controls ::slotted([aria-invalid='true']) {
    border-color: var(--zrt-critical);
  }

  :host(.disabled) {
    color: var(--zrt-ink-3);
  }
`;
