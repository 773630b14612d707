/*
 * Lays out a list row as a flexible main group followed by the end content, and styles it by the
 * role and ARIA state that the page sets on the host. Slotted content gets only light styling,
 * since rules of the page itself win over `::slotted`.
 */
import { css } from 'lit';

/**
 * `min-width: 0` on both groups lets them shrink below their longest word, so that `overflow-wrap`
 * can break it. The end content is spaced by a margin on each slotted element, so an empty end
 * takes no room. The `aria-disabled` rule is as specific as those for the pointer cursor and the
 * selected tint, and replaces them only because it comes later.
 */
export const itemStyles = css`
  :host {
    /* --zrt-selected has an empty value in selected items. In others it is missing, which makes
       this value invalid. */
    --selected: var(--zrt-selected) var(--zrt-brand-tint);

    display: flex;
    align-items: center;
    padding: 10px var(--zrt-space-12);
    border-radius: var(--zrt-radius);
    background: var(--selected, transparent);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
    text-align: start;
  }

  [part='main-group'] {
    display: flex;
    flex: 1 1 auto;
    align-items: center;
    gap: var(--zrt-space-12);
    min-width: 0;
  }

  /* In a narrow row, the content at the end wraps before the text does. */
  .end {
    display: flex;
    flex: 0 100 auto;
    flex-wrap: wrap;
    align-items: center;
    justify-content: flex-end;
    row-gap: var(--zrt-space-4);
  }

  [part='inner-content-group'] {
    flex: 1;
    min-width: 0;
    overflow-wrap: break-word;
  }

  ::slotted(:is([slot='start'], [slot='end'], [slot='trigger'])) {
    flex: none;
  }

  .end ::slotted(*) {
    margin-inline-start: var(--zrt-space-12);
  }

  ::slotted(:is([slot='caption'], [slot='description'])) {
    display: block;
  }

  ::slotted([slot='caption']) {
    font-weight: 500;
  }

  ::slotted([slot='description']) {
    color: var(--zrt-ink-2);
  }

  ::slotted([slot='end']) {
    font-variant-numeric: tabular-nums;
  }

  :host([role='listitem']) {
    border-radius: 0;
  }

  :host([role='listitem']:not(:last-of-type)) {
    border-block-end: 1px solid var(--zrt-line);
  }

  :host(:is([role='menuitem'], [role='option'])) {
    cursor: pointer;
    user-select: none;
  }

  :host(:is([role='menuitem'], [role='option']):hover) {
    background: var(--zrt-surface-raised);
  }

  :host(:is([aria-selected='true'], [aria-checked='true'], [aria-current])) {
    background: var(--zrt-brand-tint);
  }

  :host([aria-disabled='true']) {
    background: none;
    color: var(--zrt-ink-3);
    cursor: not-allowed;
  }
`;
