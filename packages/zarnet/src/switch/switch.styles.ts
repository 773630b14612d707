import { css } from 'lit';

export const switchStyles = css`
  :host {
    display: inline-flex;
    align-items: center;
    gap: var(--zrt-space-8);
    min-height: 32px;
    padding-inline: var(--zrt-space-4);
    border-radius: var(--zrt-radius);
    color: var(--zrt-ink);
    cursor: pointer;
    user-select: none;
  }

  [part='track'] {
    flex: none;
    width: 36px;
    height: 20px;
    padding: 2px;
    border: 1px solid var(--zrt-line-strong);
    border-radius: 10px;
    background: var(--zrt-line-strong);
    transition: background var(--zrt-duration);
  }

  [part='track']::before {
    display: block;
    width: 14px;
    height: 14px;
    /* Uses a border, because backgrounds aren't shown with high contrast colors. */
    border: 7px solid var(--zrt-surface);
    border-radius: 50%;
    transition: margin var(--zrt-duration);
    content: '';
  }

  :host([checked]) [part='track'] {
    border-color: var(--zrt-brand);
    background: var(--zrt-brand);
  }

  :host([checked]) [part='track']::before {
    margin-inline-start: 16px;
  }

  [part='state'] {
    color: var(--zrt-ink-3);
  }

  :host(:is([disabled], [aria-disabled='true'])) {
    color: var(--zrt-ink-3);
    cursor: not-allowed;
  }

  :host(:is([disabled], [aria-disabled='true'])) [part='track'] {
    opacity: 0.5;
  }
`;
