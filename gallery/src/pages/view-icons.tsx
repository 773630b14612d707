/*
 * Shows icons as they come and one with its own size and color, to see that attributes from the
 * page get through.
 */
import { SvgExclamationTriangle, SvgLineLeft, SvgRepeat } from '@vandrel/quon/view/icons';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'In the color of the text': () => (
      <>
        <SvgExclamationTriangle /> <SvgRepeat /> <SvgLineLeft />
      </>
    ),
    'With other attributes': () => (
      <SvgRepeat width={40} height={40} style={{ color: 'var(--zrt-brand)' }} />
    ),
  },
};
