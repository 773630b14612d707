import { css } from 'lit';

export const toastboxStyles = css`
  :host {
    position: fixed;
    z-index: 100;
    inset: 64px 0 auto;
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: var(--zrt-space-8);
    width: auto;
    height: auto;
    margin: 0;
    padding: 0 var(--zrt-space-16);
    overflow: visible;
    border: 0;
    background: none;
    pointer-events: none;
  }

  ::slotted(*) {
    --ink: var(--zrt-ink);
    --ground: var(--zrt-surface);
    --edge: var(--zrt-line);

    display: flex;
    align-items: center;
    gap: var(--zrt-space-8);
    max-width: 480px;
    padding: 10px var(--zrt-space-16);
    border: 1px solid var(--edge);
    border-radius: var(--zrt-radius);
    background: var(--ground);
    box-shadow: var(--zrt-shadow-floating);
    color: var(--ink);
    font: 500 var(--zrt-font-size) / 1.25rem var(--zrt-font);
    overflow-wrap: anywhere;
    pointer-events: auto;
    transition: opacity 800ms ease-in;
    animation: enter var(--zrt-duration) ease-out;
  }

  ::slotted(:is([data-variant='affirmative'], [data-variant='success'])) {
    --ink: var(--zrt-affirmative);
    --ground: var(--zrt-affirmative-tint);
    --edge: color-mix(in srgb, var(--zrt-affirmative) 30%, transparent);
  }

  ::slotted([data-leaving]) {
    opacity: 0;
  }

  @keyframes enter {
    from {
      opacity: 0;
      translate: 0 -8px;
    }
  }
`;
