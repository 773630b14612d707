import { css } from 'lit';

export const errorStyles = css`
  :host {
    display: contents;
  }

  .failed {
    color: var(--zrt-critical);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
  }

  /* If there is no retry button, the message itself has the focus, but only for screen readers. */
  .failed:focus {
    outline: 0;
    box-shadow: none;
  }

  :host([data-color-scheme='white']) .failed {
    color: #fff;
  }

  quon-illustrated-message {
    --quon-illustrated-message-font-weight-caption: 600;

    color: inherit;
  }

  .illustration {
    width: 100px;
    height: 100px;
    border-radius: 50%;
  }

  .stack {
    display: grid;
    justify-items: center;
    gap: var(--zrt-space-12);
    padding: var(--zrt-space-16);
    text-align: center;
  }

  zrt-notification slot[name='retry']::slotted(*) {
    margin-block-start: var(--zrt-space-8);
  }

  slot[hidden] {
    display: none;
  }
`;
