/*
 * Shows icons of the common set, an icon from a set that this page registers and a name for a
 * missing icon.
 */
import { QelIcon, registerIconSet } from '@vandrel/framework/kit/icon';
import type { Page } from '../page';

const sprite = `
  <svg xmlns="http://www.w3.org/2000/svg">
    <symbol id="one-time" viewBox="0 0 20 20">
      <path d="M4 10h12M10 4v12" stroke="currentColor" stroke-width="2" />
    </symbol>
  </svg>`;
// Runs when the module loads, before any state is drawn. The blob needs the SVG type to be read as
// an image.
registerIconSet('gallery', URL.createObjectURL(new Blob([sprite], { type: 'image/svg+xml' })));

/**
 * The prefix `gallery:` names the set, and `one-time` is the id of the symbol in the sprite.
 */
const named = (names: string[]) => (
  <>
    {names.map((name) => (
      <QelIcon key={name} name={name} />
    ))}
  </>
);

export const page: Page = {
  states: {
    'From the common set': () =>
      named(['cross-plus', 'gly_cross_plus', 'button-filter', 'sortArrow_up', 'linkout', 'check']),
    'From an application': () => named(['gallery:one-time']),
    Missing: () => named(['documents_share']),
  },
};
