/*
 * Shows a row of key figures: two plain ones, an urgent one and a minor one. The minor one has no
 * value, to show how an empty figure looks.
 */
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'Above a page': () => (
      <div className="zrt-flex">
        <KeyFigures>
          <KeyFigure label="Total">$48,216.90</KeyFigure>
          <KeyFigure label="Paid">23 of 24</KeyFigure>
          <KeyFigure label="Need a look" isUrgent>
            2
          </KeyFigure>
          <KeyFigure label="Last payroll" isMinor>
            {undefined}
          </KeyFigure>
        </KeyFigures>
      </div>
    ),
  },
};
