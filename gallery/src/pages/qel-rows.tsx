import { QelButton } from '@vandrel/framework/kit/button';
import { QelRows } from '@vandrel/framework/kit/rows';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'A few records': () => (
      <QelRows className="zrt-flex">
        <li>
          <strong>Confirm year-end bonuses</strong>
          <small>Due tomorrow</small>
        </li>
        <li>
          <span>Check new hire forms</span>
          <QelButton kind="tertiary" size="small" text="Open" />
        </li>
      </QelRows>
    ),
  },
};
