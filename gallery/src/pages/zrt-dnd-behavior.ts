/*
 * Shows a list whose rows are dragged within itself, an item with two separate drop zones, and a
 * list whose rows are fixed. Everything is connected by ids: a button's aria-controls names the
 * element to move, and drop-targets names the elements that take it, separated by spaces if there
 * are several.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/dnd-behavior';
import { html } from 'lit';
import type { Page } from '../page';

const stages = ['Application received', 'Phone interview', 'Interview with the team', 'Offer'];

/**
 * The list id serves as both the prefix of the row's id and the drop target, so it has to match
 * the id of the surrounding ul. For example, the list "stages" and index 3 give "stages-3", on the
 * row and in aria-controls alike. The isFixed flag is written as the text "true" or "false", since
 * aria-disabled is not a boolean attribute.
 */
const row = (list: string, name: string, index: number, { isFixed = false } = {}) => html`
  <li id="${list}-${index}" data-name=${name} class="row">
    <zrt-button data-variant="compact-nobg" aria-controls="${list}-${index}">
      <zrt-dnd-behavior drop-targets=${list} aria-disabled=${isFixed}></zrt-dnd-behavior>
    </zrt-button>
    ${name}
  </li>
`;

/**
 * Only the first state includes these rules, though the others use the same classes. No template
 * here sets aria-grabbed, active or current, so the rules for them wait for a change at run time.
 */
const styles = html`
  <style>
    .rows {
      flex: 1;
      min-width: 0;
      max-width: 420px;
      margin: 0;
      padding: 0;
      list-style: none;
    }
    .row {
      display: flex;
      align-items: center;
      gap: 8px;
      min-height: 48px;
      padding-inline: 8px;
      border-block-end: 1px solid var(--zrt-line);
    }
    .row[aria-grabbed='true'] {
      background: var(--zrt-brand-tint);
    }
    .zone {
      flex: 1;
      display: grid;
      place-items: center;
      min-width: 120px;
      min-height: 88px;
      border: 1px dashed var(--zrt-line-strong);
      border-radius: var(--zrt-radius);
      color: var(--zrt-ink-2);
    }
    .zone.active {
      border-color: var(--zrt-brand);
    }
    .zone.current {
      background: var(--zrt-brand-tint);
    }
  </style>
`;

export const page: Page = {
  states: {
    'A list to sort': () => html`
      ${styles}
      <ul id="stages" class="rows" aria-dropeffect="move" data-name="Hiring stages">
        ${stages.map((name, index) => row('stages', name, index))}
      </ul>
    `,
    'Drop targets': () => html`
      <div id="payslip" class="row" role="group" aria-label="Payslip of December 20">
        <zrt-button data-variant="compact-nobg" aria-controls="payslip">
          <zrt-dnd-behavior drop-targets="keep share"></zrt-dnd-behavior>
        </zrt-button>
        Payslip of December 20
      </div>
      <div id="keep" class="zone" aria-dropeffect="copy">Keep</div>
      <div id="share" class="zone" aria-dropeffect="copy">Share</div>
    `,
    'Nothing can be moved': () => html`
      <ul id="fixed" class="rows" aria-dropeffect="move">
        ${stages.slice(0, 2).map((name, index) => row('fixed', name, index, { isFixed: true }))}
      </ul>
    `,
  },
};
