import { css } from 'lit';

export const progressIndicatorStyles = css`
  :host {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-4) var(--zrt-space-12);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
    font-variant-numeric: tabular-nums;
  }

  :host([stacked]) {
    flex-direction: column;
    align-items: stretch;
  }

  .label {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-4);
  }

  :host(:not([stacked])) .label {
    order: 1;
  }

  [part='svg'] {
    color: var(--zrt-affirmative);
  }

  slot[hidden] {
    display: none;
  }

  .bar {
    display: flex;
    flex: 1;
    min-width: 80px;
  }

  .bar,
  .circular {
    --track: #cacaca;
    --done: #566f7b;
  }

  :host(:dir(rtl)) .bar svg {
    scale: -1 1;
  }

  .bar rect {
    fill: var(--track);
  }

  .bar .done {
    fill: var(--done);
    transition: width var(--zrt-duration);
  }

  .circular {
    display: grid;
    place-items: center;
  }

  .circular > * {
    grid-area: 1 / 1;
  }

  .circular svg {
    /* 78 px at the normal text size. It grows with the text. */
    width: 4.875rem;
    height: 4.875rem;
    rotate: -90deg;
  }

  .circular circle {
    fill: none;
    stroke: var(--track);
    stroke-width: 20px;
  }

  .circular .done {
    stroke: var(--done);
    stroke-dasharray: var(--progress) 100;
    transition: stroke-dasharray var(--zrt-duration);
  }
`;
