import { QelButton } from '@vandrel/framework/kit/button';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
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
    'Rows that are pressed': () => (
      <QelRows className="zrt-flex">
        <QelRow onOpen={() => undefined}>Mon, Jan 4</QelRow>
        <QelRow onOpen={() => undefined} isFaulty>
          Tue, Jan 5
        </QelRow>
        <QelRow>Wed, Jan 6</QelRow>
        <QelRow onOpen={() => undefined} isCurrent>
          Thu, Jan 7
        </QelRow>
      </QelRows>
    ),
  },
};
