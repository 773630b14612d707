/*
 * Styles the dropdown that `SelectList` renders, from its size and scrolling to the look of
 * options, groups and separators. `SelectList` writes `--frame-width` on the panel when it is
 * positioned, so the dropdown is as wide as the field but at least 180px. The list and its options
 * inherit `--option-height`, which sets the row height and also limits the list.
 */
import { css } from 'lit';

/**
 * Must stay a number, because `css` throws on a plain string. The limit is 7.5 * 36px = 270px, or
 * 7.5 * 44px = 330px for a coarse pointer.
 */
const DROPDOWN_MAX_SIZE = 7;

/**
 * `position: relative` makes the listbox the offset parent of its options, which
 * `scrollToSelected` needs to turn `offsetTop` into a scroll position. The hover, selected and
 * disabled rules are equally specific, so disabled must come last to remove the other backgrounds.
 */
export const selectListStyles = css`
  [part~='dropdown'] {
    --option-height: 36px;

    width: max(var(--frame-width), 180px);
    cursor: default;
    user-select: none;
  }

  /* The last visible option is cut in half, to show that the list continues. */
  [role='listbox'] {
    position: relative;
    max-height: min(var(--max-clipped-height) - 10px, ${DROPDOWN_MAX_SIZE + 0.5} * var(--option-height));
    overflow-y: auto;
    overscroll-behavior: contain;
    scrollbar-width: thin;
  }

  [part~='option'] {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-8);
    min-height: var(--option-height);
    padding: 8px 10px;
    border-radius: var(--zrt-radius);
    overflow-wrap: anywhere;
    cursor: pointer;
    /* In a long list, browsers render only the visible options. */
    content-visibility: auto;
    contain-intrinsic-size: auto none auto 20px;
  }

  [part~='option']:hover {
    background: var(--zrt-surface-raised);
  }

  [part~='option'][aria-selected='true'] {
    background: var(--zrt-brand-tint);
    color: var(--zrt-brand-strong);
    font-weight: 600;
  }

  [part~='option'][aria-disabled='true'] {
    background: none;
    color: var(--zrt-ink-3);
    cursor: default;
  }

  [data-destructive] {
    color: var(--zrt-critical);
  }

  [part~='nested'] {
    padding-inline-start: 20px;
  }

  [part='optgroup-label'] {
    padding: 8px 10px 4px;
    color: var(--zrt-ink-2);
    font-size: var(--zrt-font-size-small);
    font-weight: 600;
    line-height: 1rem;
  }

  [part='separator'] {
    margin: var(--zrt-space-4) 0;
    border: 0;
    border-block-start: 1px solid var(--zrt-line);
  }

  [part~='selected'] {
    margin-inline-start: auto;
    color: var(--zrt-brand);
  }

  [role='option']:not([aria-selected='true']) [part~='selected'] {
    display: none;
  }

  @media (pointer: coarse) {
    [part~='dropdown'] {
      --option-height: 44px;
    }
  }
`;
