import { css } from 'lit';

/** For elements with a caption over a description. The page may put a heading there, which brings a size of its own. */
export const captionStyles = css`
  ::slotted([slot='caption']) {
    font-size: inherit;
    font-weight: 600;
    line-height: inherit;
  }

  ::slotted([slot='description']) {
    color: var(--zrt-ink-2);
  }
`;
