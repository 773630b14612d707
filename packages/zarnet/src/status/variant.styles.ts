import { css } from 'lit';

/** The tone and its tint for each variant; the elements of the page framework use other words for some of them. */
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
