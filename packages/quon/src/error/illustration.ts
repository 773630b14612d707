/*
 * Draws the picture that the error element shows with its texts when no variant is set; being
 * decorative, it is hidden from screen readers.
 */
import { html } from 'lit';

export const errorIllustration = html`
  <svg class="illustration" slot="top" viewBox="0 0 100 100" aria-hidden="true" fill="none" stroke="var(--zrt-critical)" stroke-width="2.5" stroke-linecap="round">
    <path stroke="none" fill="var(--zrt-critical-tint)" d="M0 0h100v100H0z" />
    <path fill="var(--zrt-surface)" d="M35 68h32a12 12 0 0 0 1.5-23.9A19 19 0 0 0 32 46.5 11 11 0 0 0 35 68z" />
    <path d="m45 50 10 9M55 50l-10 9" />
  </svg>
`;
