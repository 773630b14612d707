import { css } from 'lit';

/** For behaviour elements that label their control where the page does not. */
export const labelStyles = css`
  /* Tests that look for a control by its name take an element without a box and without children for hidden. */
  :host(:empty) {
    display: inline-flex;
  }
`;
