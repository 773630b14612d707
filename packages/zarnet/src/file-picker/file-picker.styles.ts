import { css } from 'lit';

export const filePickerStyles = css`
  :host {
    display: block;
    width: 100%;
  }

  [part='drop-zone'] {
    position: relative;
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    justify-content: center;
    gap: var(--zrt-space-4) var(--zrt-space-12);
    min-height: 64px;
    padding: var(--zrt-space-12) var(--zrt-space-16);
    border: 1px dashed var(--zrt-line-strong);
    border-radius: var(--zrt-radius);
    background: var(--zrt-surface);
    color: var(--zrt-ink-2);
    text-align: center;
    transition:
      background var(--zrt-duration),
      border-color var(--zrt-duration);
  }

  b {
    font-weight: 600;
  }

  [part='drop-zone'] b,
  [part~='svg'] {
    color: var(--zrt-brand);
  }

  /* After a tap it would stay. */
  @media (hover: hover) {
    [part='drop-zone']:hover {
      background: var(--zrt-brand-tint);
    }
  }

  [part='drop-zone'].dropping {
    border-color: var(--zrt-brand);
    border-style: solid;
    background: var(--zrt-brand-tint);
  }

  /* The native input lies over the whole frame, its own button pushed out of sight: what is pressed, focused and read aloud is the input. */
  ::slotted(input) {
    position: absolute;
    inset: -1px;
    width: calc(100% + 2px);
    height: calc(100% + 2px);
    margin: 0;
    padding: 0;
    padding-inline-start: calc(100% + 2px);
    overflow: hidden;
    border-radius: var(--zrt-radius);
    color: transparent;
    cursor: pointer;
  }

  ::slotted(input:disabled) {
    background: color-mix(in srgb, var(--zrt-canvas) 50%, transparent);
    cursor: not-allowed;
  }

  [role='alert'] {
    color: var(--zrt-critical);
    font-size: var(--zrt-font-size-small);
  }

  [role='alert']:not(:empty) {
    margin-block-start: var(--zrt-space-4);
  }
`;
