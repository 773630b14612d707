/*
 * Shows a card list in two forms: plain list items with free content, and rows that take a handler
 * for opening. The handlers return undefined, so opening a row changes nothing here. The row for
 * Jan 6 has no handler, next to others that have one.
 */
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'A few records': () => (
      <QelCardList className="zrt-flex">
        <li>
          <strong>Confirm year-end bonuses</strong>
          <small>Due tomorrow</small>
        </li>
        <li>
          <span>Check new hire forms</span>
          <QelButton kind="tertiary" size="small" text="Open" />
        </li>
      </QelCardList>
    ),
    'Rows that open something': () => (
      <QelCardList className="zrt-flex">
        <QelRow onOpen={() => undefined}>Mon, Jan 4</QelRow>
        <QelRow onOpen={() => undefined} isFaulty>
          Tue, Jan 5
        </QelRow>
        <QelRow>Wed, Jan 6</QelRow>
        <QelRow onOpen={() => undefined} isCurrent>
          Thu, Jan 7
        </QelRow>
      </QelCardList>
    ),
  },
};
