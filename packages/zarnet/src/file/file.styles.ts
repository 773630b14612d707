import { css } from 'lit';

export const fileStyles = css`
  :host {
    display: block;
    padding: var(--zrt-space-12) var(--zrt-space-16);
    border: 1px solid var(--zrt-line);
    border-radius: var(--zrt-radius);
    background: var(--zrt-surface);
    color: var(--zrt-ink);
  }

  :host(:is([aria-invalid='true'], .invalid)) {
    border-color: var(--zrt-critical);
  }

  .row,
  .wrapping,
  [part='start-title-container'] {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-8) var(--zrt-space-12);
  }

  .wrapping {
    flex: 1;
    flex-wrap: wrap;
    min-width: 0;
  }

  [part='start-title-container'] {
    flex: 1 1 160px;
    min-width: 0;
  }

  [part='title-container'] {
    min-width: 0;
    overflow-wrap: anywhere;
  }

  [part~='svg'] {
    width: 28px;
    height: 35px;
    color: var(--zrt-ink-2);
  }

  text {
    font: 700 9px var(--zrt-font);
    text-anchor: middle;
  }

  slot[name='caption'] {
    display: block;
    font-weight: 600;
  }

  slot[name='description'] {
    display: block;
    color: var(--zrt-ink-2);
    font-size: var(--zrt-font-size-small);
  }

  slot[name='error'] {
    color: var(--zrt-critical);
  }

  slot[name='error']::slotted(*) {
    display: block;
    margin-block-start: var(--zrt-space-8);
  }
`;
