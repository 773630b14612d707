/** The warning icon at the start of a banner. */
export const WarningSign = () => (
  <svg zrt-glyph="" aria-hidden="true" slot="top-start">
    <use href="#zarnet-g-glyph-notification-exclamation-triangle" />
  </svg>
);
