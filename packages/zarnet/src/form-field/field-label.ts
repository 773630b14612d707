import { css } from 'lit';

export const labelTexts = {
  en: { ui: { required: 'required' } },
  es: { ui: { required: 'obligatorio' } },
};

type Requirable = Pick<HTMLInputElement, 'required' | 'ariaRequired'>;
const isRequired = ({ required, ariaRequired }: Requirable) => required || ariaRequired === 'true';

/**
 * Returns the CSS for the star of a required field. Its alternative text for screen readers is
 * empty if the control itself says that it is required.
 */
export const requiredMarkStyle = (
  { ui }: { ui: { required: string } },
  controls: Iterable<Requirable>,
) => `--required: ${JSON.stringify([...controls].some(isRequired) ? '' : ui.required)}`;

/** Styles of the line above a field, with its label and an explanation. */
export const labelStyles = css`
  .head {
    /* Aligns fields next to each other by their values, not by their labels. */
    contain: layout;
    display: flex;
    align-items: flex-start;
    gap: var(--zrt-space-4);
  }

  ::slotted(:is([slot='label'], [slot='header'])) {
    display: block;
    margin-block: 0 6px;
    color: var(--zrt-ink);
    font: 600 var(--zrt-font-size) / 1.25rem var(--zrt-font);
  }

  ::slotted([slot='info']) {
    margin-block-end: 6px;
  }

  ::slotted(.required)::after {
    margin-inline-start: 2px;
    color: var(--zrt-critical);
    content: '*' / var(--required);
  }
`;
