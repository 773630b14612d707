import { css } from 'lit';

export const inputContainerStyles = css`
  :host {
    --edge: var(--zrt-line-strong);
    --ground: var(--zrt-background, var(--zrt-surface));

    display: block;
    min-width: 0;
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
    accent-color: var(--zrt-brand);
  }

  :host(:is([data-invalid], .invalid, :state(invalid))) {
    --edge: var(--zrt-critical);
  }

  :host(:is([disabled], [aria-disabled='true'], .disabled, :state(disabled))) {
    --edge: var(--zrt-line);
    --ground: var(--zrt-canvas);

    color: var(--zrt-ink-3);
  }

  [part='input'] {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-8);
    min-height: 38px;
    padding-inline: 11px;
    border: 1px solid var(--edge);
    border-radius: var(--zrt-radius);
    background: var(--ground);
    cursor: text;
    transition:
      border-color var(--zrt-duration),
      box-shadow var(--zrt-duration);
  }

  /* An invisible line of text. Fields next to each other are aligned by it, because not all
     controls contain text. */
  .field:not(.textarea, .select-listbox, .select-multiple) > [part='input']::before {
    width: 0;
    margin-inline-end: calc(-1 * var(--zrt-space-8));
    content: '\\200b';
  }

  [part='input']:focus-within {
    outline: var(--zrt-focus-edge);
    outline-offset: -1px;
    box-shadow: var(--zrt-focus-ring);
  }

  .control::slotted(*) {
    /* The frame shows the focus. */
    --zrt-focus-edge: none;
    --zrt-focus-ring: none;

    appearance: none;
    flex: 1;
    align-self: stretch;
    width: 100%;
    min-width: 0;
    margin: 0;
    padding: 8px 0;
    border: 0;
    outline: none;
    background: none;
    color: inherit;
    font: inherit;
  }

  /* On touch screens, fields are higher, but not the input in an autocomplete. */
  .control::slotted(zrt-autocomplete) {
    align-self: center;
  }

  ::slotted(:is([slot='start'], [slot='end'])),
  [part='input-end'],
  [part='input'] > [zrt-glyph] {
    flex: none;
    color: var(--zrt-ink-2);
  }

  [part='input-end'] {
    display: flex;
    align-items: center;
  }

  [part~='reset-button'] {
    min-width: 28px;
    min-height: 28px;
    margin-inline-end: -6px;
    padding: 3px;
  }

  :host(:state(empty)) [part~='reset-button'] {
    display: none;
  }

  /* These controls extend below their icon, so that a click on the icon reaches them. */
  .over-control {
    margin-inline-start: -28px;
    pointer-events: none;
  }

  /* Browsers show dates from left to right with the button on the right, even in right-to-left
     pages. */
  :is(.input-date, .input-datetime-local, .input-month, .input-week, .input-time) [part='input'] {
    direction: ltr;
  }

  /* The parts of a date have their own border. */
  :is(.input-date, .input-datetime-local, .input-month, .input-week, .input-time) .control::slotted(*) {
    padding-block: 7px;
    /* Safari shows today's date in an empty field. It only makes it paler than entered dates if the
       background is set. */
    background-color: var(--ground);
  }

  .select-one [part='input'],
  .select-one .control::slotted(*) {
    cursor: pointer;
  }

  .select-one .control::slotted(*) {
    padding-inline-end: 28px;
    text-overflow: ellipsis;
  }

  .textarea .control::slotted(*) {
    min-height: 76px;
    resize: vertical;
  }

  /* At the last line, not in the middle of the text. */
  .textarea ::slotted([slot='end']) {
    align-self: end;
    padding-block-end: 8px;
  }

  :is(.select-listbox, .select-multiple) [part='input'] {
    padding: 4px;
  }

  :is(.select-listbox, .select-multiple) .control::slotted(*) {
    padding: 0;
  }

  :is(.input-color, .input-file) .control::slotted(*) {
    appearance: auto;
    align-self: center;
    padding: 0;
  }

  .input-range [part='input'] {
    padding-inline: 3px;
    border-color: transparent;
    background: none;
  }

  .input-range .control::slotted(*) {
    --side: right;

    align-self: center;
    height: 4px;
    padding: 0;
    border-radius: 2px;
    background: linear-gradient(to var(--side), var(--zrt-brand) var(--zrt-range-percent), var(--zrt-line) 0);
  }

  .input-range .control:dir(rtl)::slotted(*) {
    --side: left;
  }

  /* A single check box or radio button with its label next to it. */
  :is(.checkbox, .radio) {
    display: grid;
    grid-template-columns: auto minmax(0, 1fr);
    column-gap: var(--zrt-space-8);
  }

  :is(.checkbox, .radio) [part='input'] {
    grid-area: 1 / 1;
    min-height: 0;
    padding: 0;
    border: 0;
    border-radius: 4px;
  }

  :is(.checkbox, .radio) .control::slotted(*) {
    appearance: auto;
    flex: none;
    align-self: center;
    width: 18px;
    height: 18px;
    margin: 1px;
  }

  :is(.checkbox, .radio) > slot::slotted(*) {
    grid-column: 2;
  }

  :is(.checkbox, .radio) ::slotted([slot='label']) {
    margin: 0;
    font-weight: 400;
  }

  ::slotted([slot='top']) {
    display: block;
    contain: layout;
    margin-block: -4px 6px;
    color: var(--zrt-ink-2);
  }

  ::slotted([slot='bottom']) {
    margin-block-start: var(--zrt-space-4);
    color: var(--zrt-ink-3);
    font-size: var(--zrt-font-size-small);
    line-height: 1rem;
  }

  ::slotted([slot='error']) {
    margin-block-start: var(--zrt-space-4);
  }

  @media (pointer: coarse) {
    [part='input'] {
      min-height: 44px;
      font-size: 1rem;
    }

    [part~='reset-button']::after {
      position: absolute;
      inset: -8px;
      content: '';
    }
  }
`;
