import { css } from 'lit';

export const stepStyles = css`
  :host {
    position: relative;
    display: grid;
    grid-template-columns: auto auto 1fr;
    align-items: start;
    column-gap: var(--zrt-space-8);
    color: var(--zrt-ink-3);
    font-weight: 500;
    counter-increment: zrt-step;
  }

  :host(:is([status='active'], [status='complete'])) {
    color: var(--zrt-ink);
  }

  :host([status='active']) {
    font-weight: 600;
  }

  :host::before {
    display: grid;
    place-items: center;
    width: 1.5rem;
    height: 1.5rem;
    border: 1px solid var(--zrt-line-strong);
    border-radius: 50%;
    font-size: var(--zrt-font-size-small);
    font-weight: 600;
    font-variant-numeric: tabular-nums;
    content: counter(zrt-step);
  }

  :host(:is([status='active'], [status='complete']))::before {
    border-color: var(--zrt-brand);
    background: var(--zrt-brand);
    color: #fff;
  }

  /* The line to the next step. */
  :host(:not(:last-of-type))::after {
    grid-area: 1 / 3;
    min-width: 28px;
    margin-block-start: 0.75rem;
    border-block-start: 1px solid var(--zrt-line-strong);
    opacity: 0.7;
    content: '';
  }

  [part='caption'] {
    grid-area: 1 / 2;
    padding-block: 2px;
  }

  [part='description'] {
    grid-area: 2 / 2;
    color: var(--zrt-ink-2);
    font-size: var(--zrt-font-size-small);
    font-weight: 400;
  }

  :host([data-narrow])::after {
    min-width: 0;
  }

  :host([data-narrow]:not([status='active'])) {
    column-gap: 0;
  }

  :host([data-narrow]:not([status='active']))::after {
    margin-inline-start: var(--zrt-space-4);
  }

  :host([data-narrow]:not([status='active'])) :is([part='caption'], [part='description']) {
    position: absolute;
    inset-inline-end: 0;
    width: 1px;
    height: 1px;
    overflow: hidden;
    clip-path: inset(50%);
  }
`;
