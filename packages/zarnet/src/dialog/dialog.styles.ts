import { css, unsafeCSS } from 'lit';
import { phoneQuery } from '../widths/widths';

export const dialogStyles = css`
  /* Pages often give the host classes of a card. Without this, they would draw a second frame
     around the dialog. */
  :host {
    display: contents !important;
  }

  dialog {
    width: fit-content;
    min-width: min(440px, 100vw - 32px);
    max-width: min(600px, 100vw - 32px);
    max-height: min(800px, 100dvh - 64px);
    padding: 0;
    overflow: auto;
    overscroll-behavior: contain;
    border: 0;
    border-radius: var(--zrt-radius-card);
    /* Browsers show this outline if the user has chosen high contrast colors. */
    outline: 1px solid transparent;
    background: var(--zrt-surface);
    box-shadow: var(--zrt-shadow-floating);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
    text-align: start;
    white-space: normal;
    cursor: auto;
  }

  dialog[open] {
    animation: enter var(--zrt-duration) ease-out;
  }

  dialog:not(:modal) {
    position: fixed;
    z-index: 100;
    inset: 0;
    height: fit-content;
  }

  ::backdrop {
    background: rgb(23 33 43 / 32%);
  }

  :host(:is([data-variant='info'], [data-variant='warning'], [data-variant='danger'])) dialog {
    padding-block-start: 4px;
    background: linear-gradient(var(--accent) 4px, transparent 4px) var(--zrt-surface);
  }

  :host([data-variant='info']) dialog {
    --accent: var(--zrt-informative);
  }

  :host([data-variant='warning']) dialog {
    --accent: var(--zrt-attention);
  }

  :host([data-variant='danger']) dialog {
    --accent: var(--zrt-critical);
  }

  /* Keeps the buttons visible while a long text scrolls. */
  ::slotted(.zrt-container-footer) {
    position: var(--zrt-bar-position);
    inset-block-end: 0;
    background: var(--zrt-surface);
  }

  @keyframes enter {
    from {
      opacity: 0;
      translate: 0 8px;
    }
  }

  @media ${unsafeCSS(phoneQuery)} {
    dialog {
      width: 100%;
      max-width: 100%;
      margin-block-end: 0;
      padding-block-end: env(safe-area-inset-bottom);
      border-end-end-radius: 0;
      border-end-start-radius: 0;
    }
  }
`;
