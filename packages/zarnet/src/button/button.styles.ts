import { css } from 'lit';
import { spinnerStyles } from '../element-styles/element-styles';

export const buttonStyles = css`
  :host {
    --ink: var(--zrt-ink);
    --edge: var(--zrt-line-strong);
    --ground: var(--zrt-surface);
    --ground-hover: var(--zrt-surface-raised);
    --ground-pressed: var(--zrt-line);

    position: relative;
    display: inline-flex;
    align-items: center;
    justify-content: center;
    gap: var(--zrt-space-8);
    min-height: 36px;
    padding: 7px 16px;
    border: 1px solid var(--edge);
    border-radius: var(--zrt-radius);
    background: var(--ground);
    color: var(--ink);
    font: 600 var(--zrt-font-size) / 1.25rem var(--zrt-font);
    text-align: center;
    text-decoration: none;
    /* Buttons that start with an icon have a different baseline. */
    vertical-align: middle;
    cursor: pointer;
    user-select: none;
    -webkit-tap-highlight-color: transparent;
    transition:
      background var(--zrt-duration),
      border-color var(--zrt-duration),
      box-shadow var(--zrt-duration);
  }

  /* Only for devices with a mouse. On touch screens, the hover style would stay after a tap. */
  @media (hover: hover) {
    :host(:hover) {
      background: var(--ground-hover);
    }
  }

  :host(:active) {
    background: var(--ground-pressed);
  }

  :host([data-destructive]) {
    --ink: var(--zrt-critical);
    --edge: var(--zrt-critical);
    --ground-hover: var(--zrt-critical-tint);
    --ground-pressed: var(--zrt-critical-tint);
  }

  :host([data-variant='primary']) {
    --ink: #fff;
    --edge: transparent;
    --ground: var(--zrt-brand);
    --ground-hover: var(--zrt-brand-strong);
    --ground-pressed: var(--zrt-brand-strong);
    --zrt-focus-edge: 1px solid transparent;
    --zrt-focus-ring: var(--zrt-focus-ring-filled);
  }

  :host([data-variant='primary']:where([data-destructive])) {
    --ground: var(--zrt-critical);
    --ground-hover: var(--zrt-critical-strong);
    --ground-pressed: var(--zrt-critical-strong);
  }

  :host(:is([data-variant='tertiary'], [data-variant='inline'], [role='link']):where(:not([data-destructive]))) {
    --ink: var(--zrt-brand);
    --ground-hover: var(--zrt-brand-tint);
    --ground-pressed: var(--zrt-brand-tint);
  }

  :host(:is([data-variant='tertiary'], [data-variant='inline'], [data-variant='compact-nobg'], [role='link'])) {
    --edge: transparent;
    --ground: transparent;
  }

  :host(:is([data-variant='compact'], [data-variant='compact-nobg'])) {
    min-width: 32px;
    min-height: 32px;
    padding: 5px;
    font-weight: 500;
  }

  :host([data-variant='compact']) {
    padding-inline: 10px;
  }

  :host([data-variant='compact-nobg']:where(:not([data-destructive], [role='link']))) {
    --ink: var(--zrt-ink-2);
    --ground-hover: var(--zrt-line);
  }

  :host(:is([data-variant='inline'], [role='link'])) {
    --ground-hover: transparent;
    --ground-pressed: transparent;

    gap: var(--zrt-space-4);
    min-width: 0;
    min-height: 0;
    margin: -2px -3px;
    padding: 2px 3px;
    border-width: 0;
    border-radius: 4px;
    font: inherit;
    font-weight: 500;
    text-align: start;
    vertical-align: baseline;
    user-select: auto;
  }

  :host([data-variant='inline']),
  :host([role='link']:hover) {
    text-decoration: underline;
    text-decoration-thickness: 1px;
    text-underline-offset: 3px;
  }

  :host([data-variant='container']) {
    --edge: var(--zrt-line);

    display: flex;
    justify-content: flex-start;
    gap: var(--zrt-space-12);
    padding: var(--zrt-space-16);
    border-radius: var(--zrt-radius-card);
    box-shadow: var(--zrt-shadow-card);
    font-weight: 400;
    text-align: start;
  }

  :host([data-variant='container']:focus-visible) {
    box-shadow: var(--zrt-focus-ring);
  }

  :host([data-shrink]) {
    min-width: 0;
    padding-inline: var(--zrt-space-8);
  }

  /* Disabled buttons stay readable, so that users know what is unavailable. */
  :host(:is(:disabled, [disabled], [aria-disabled='true'])) {
    --ink: var(--zrt-ink-3);
    --edge: var(--zrt-line);
    --ground: var(--zrt-canvas);
    --ground-hover: var(--ground);
    --ground-pressed: var(--ground);

    cursor: not-allowed;
  }

  :host(:is(:disabled, [disabled], [aria-disabled='true']):is([data-variant='tertiary'], [data-variant='inline'], [data-variant='compact-nobg'], [role='link'])) {
    --edge: transparent;
    --ground: transparent;
  }

  :host([aria-busy='true']) {
    cursor: progress;
  }

  :host([aria-busy='true'])::before {
    ${spinnerStyles}

    content: '';
  }

  @media (forced-colors: active) {
    :host([data-variant='primary']) {
      --zrt-focus-edge: 3px solid Highlight;
    }
  }

  @media (pointer: coarse) {
    :host(:not([data-variant='inline'], [role='link'])) {
      min-width: 44px;
      min-height: 44px;
    }
  }
`;
