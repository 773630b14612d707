import { css } from 'lit';

export const headerStyles = css`
  :host {
    display: flex;
    flex-direction: column;
    gap: var(--zrt-space-8);
    padding: var(--zrt-space-12) var(--zrt-space-20);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
  }

  /* The page already has space around its content. */
  :host(.universal-header) {
    padding: 0 0 var(--zrt-space-20);
  }

  .top,
  .main,
  .end {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    gap: var(--zrt-space-8) var(--zrt-space-12);
  }

  .top {
    justify-content: space-between;
  }

  .main {
    min-height: 36px;
  }

  /* If the heading and the actions don't fit next to each other, the actions move below. */
  .heading {
    display: flex;
    flex: 1 1 200px;
    align-items: center;
    gap: var(--zrt-space-12);
    min-width: 0;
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
  }

  ::slotted([slot='description']) {
    color: var(--zrt-ink-2);
  }

  .end {
    justify-content: flex-end;
    margin-inline-start: auto;
  }

  [hidden] {
    display: none;
  }

  :host([data-variant='error']) [part='svg'] {
    color: var(--zrt-critical);
  }

  :host([data-variant='warning']) [part='svg'] {
    color: var(--zrt-attention);
  }

  :host([data-variant='info']) [part='svg'] {
    color: var(--zrt-informative);
  }

  :host([data-variant='success']) [part='svg'] {
    color: var(--zrt-affirmative);
  }
`;
