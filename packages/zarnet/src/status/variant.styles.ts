import { css } from 'lit';

/**
 * Styles with the colour and the background of each variant. Some variants have a second name,
 * which the `quon` elements use.
 */
export const variantStyles = css`
  :host {
    --tone: var(--zrt-ink-2);
    --tint: var(--zrt-canvas);
  }

  :host(:is([data-variant='affirmative'], [data-variant='success'])) {
    --tone: var(--zrt-affirmative);
    --tint: var(--zrt-affirmative-tint);
  }

  :host([data-variant='warning']) {
    --tone: var(--zrt-attention);
    --tint: var(--zrt-attention-tint);
  }

  :host(:is([data-variant='danger'], [data-variant='issue'], [data-variant='error'])) {
    --tone: var(--zrt-critical);
    --tint: var(--zrt-critical-tint);
  }

  :host(:is([data-variant='informational'], [data-variant='info'])) {
    --tone: var(--zrt-informative);
    --tint: var(--zrt-informative-tint);
  }
`;
