import { css } from 'lit';

export const imageCropperStyles = css`
  :host {
    display: block;
    min-width: min(100%, 240px);
  }

  /* Measures the height that the page has set. Otherwise its height is 0. */
  .height {
    float: left;
    height: 100%;
  }

  .area {
    position: relative;
    margin-block: var(--zrt-space-4) var(--zrt-space-12);
    overflow: hidden;
    border-radius: var(--zrt-radius);
    background: var(--zrt-canvas);
    cursor: grab;
    touch-action: none;
    user-select: none;
  }

  /* Places the outline outside, because the image would cover it. */
  .area:focus-visible {
    outline-offset: 0;
  }

  .area:active {
    cursor: grabbing;
  }

  img,
  .frame {
    position: absolute;
    pointer-events: none;
  }

  /* The shadow dims the part of the image that will be cut off. */
  .frame {
    outline: 2px solid var(--zrt-brand);
    box-shadow: 0 0 0 200vmax rgb(243 245 247 / 65%);
  }

  .circle {
    border-radius: 50%;
  }

  fieldset {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-8);
    min-width: 0;
    margin: 0;
    padding: 0;
    border: 0;
  }

  legend {
    margin-block-end: var(--zrt-space-4);
    padding: 0;
    color: var(--zrt-ink-2);
    font-size: var(--zrt-font-size-small);
    font-weight: 600;
  }

  input {
    flex: 1;
    min-width: 0;
    height: 24px;
    margin: 0;
    border-radius: var(--zrt-radius);
    accent-color: var(--zrt-brand);
    cursor: pointer;
  }

  zrt-button:disabled [part~='svg'] {
    opacity: 0.4;
  }

  :host(:is([disabled], [aria-disabled='true'])) :is(.area, input) {
    cursor: not-allowed;
  }

  @media (pointer: coarse) {
    input {
      height: 44px;
    }
  }
`;
