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

  /* Only for devices with a mouse. On touch screens, the hover style would stay after a tap. */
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

  /* The invisible native input covers the whole frame, so that it receives clicks and the focus,
     and screen readers find it. */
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
