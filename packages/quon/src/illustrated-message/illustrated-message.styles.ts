import { css } from 'lit';

export const illustratedMessageStyles = css`
  :host {
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: var(--zrt-space-16);
    padding: var(--zrt-space-32) var(--zrt-space-24);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
    text-align: center;
    overflow-wrap: anywhere;
  }

  [part='svg'] {
    width: 64px;
    height: 64px;
    color: var(--zrt-ink-3);
  }

  .content {
    display: grid;
    justify-items: center;
    gap: var(--quon-illustrated-message-content-gap, 0);
    max-width: min(60ch, 100%);
  }

  .text {
    display: grid;
    gap: var(--zrt-space-4);
  }

  [part='caption'] {
    color: var(--quon-illustrated-message-color-caption, inherit);
    font-weight: var(--quon-illustrated-message-font-weight-caption, inherit);
  }

  [part='description'] {
    color: var(--quon-illustrated-message-color-description, inherit);
  }

  .actions {
    display: flex;
    flex-wrap: wrap;
    justify-content: center;
    gap: var(--zrt-space-12);
  }

  .text:not([hidden]) + .actions:not([hidden]) {
    margin-block-start: var(--zrt-space-16);
  }

  .actions ::slotted(:not(zrt-button)) {
    color: var(--quon-illustrated-message-color-content, inherit);
  }

  ::slotted(p) {
    margin: 0;
  }

  [hidden] {
    display: none;
  }
`;
