import { css } from 'lit';

export const avatarStyles = css`
  :host {
    --size: 2.5rem;

    display: inline-grid;
    flex: none;
    place-items: center;
    width: var(--size);
    height: var(--size);
    overflow: hidden;
    border-radius: 50%;
    background: var(--zrt-brand-tint);
    color: var(--zrt-brand-strong);
    font: 600 0.8125rem / 1 var(--zrt-font);
    vertical-align: middle;
  }

  :host([data-size='small']) {
    --size: 2rem;

    font-size: 0.75rem;
  }

  :host(.square) {
    border-radius: var(--zrt-radius);
  }

  img {
    width: 100%;
    height: 100%;
    object-fit: cover;
  }

  span {
    display: contents;
  }

  ::slotted(*) {
    display: grid;
    place-items: center;
    width: var(--size);
    height: var(--size);
    text-transform: uppercase;
  }

  ::slotted(.color-2) {
    background: #e6eff8;
    color: #1d4c7e;
  }

  ::slotted(.color-3) {
    background: #eeeaf7;
    color: #553a8c;
  }

  ::slotted(.color-4) {
    background: #f3eee3;
    color: #65501f;
  }

  ::slotted(.color-5) {
    background: #f7e9ef;
    color: #86304f;
  }
`;
