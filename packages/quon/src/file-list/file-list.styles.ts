/*
 * Lays out the file list: grids space the files and their notices, and a flex row aligns the link
 * and button of a file.
 */
import { css } from 'lit';

export const fileListStyles = css`
  :host {
    display: grid;
    gap: var(--zrt-space-12);
    color: var(--zrt-ink);
    font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
  }

  .files,
  .notices {
    display: grid;
    gap: var(--zrt-space-8);
  }

  .actions {
    display: flex;
    align-items: center;
    gap: var(--zrt-space-12);
  }

  a {
    border-radius: 4px;
    color: var(--zrt-brand);
    font-weight: 500;
  }
`;
