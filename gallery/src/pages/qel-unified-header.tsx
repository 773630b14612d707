import { QelButton } from '@vandrel/framework/kit/button';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { Page } from '../page';

const actions = (
  <>
    <QelButton icon="quon-i-people-people-01" text="Add payees" />
    <QelButton kind="primary" text="Review and submit" />
  </>
);

export const page: Page = {
  states: {
    'In a page': () => (
      <QelUnifiedHeader
        className="zrt-flex"
        titleKey="Payroll for Dec 7 – Dec 20"
        information="Check date Wednesday, December 30 · submit by Monday 5:00 pm"
        actions={actions}
      />
    ),
    'With a way back and a line': () => (
      <QelUnifiedHeader
        className="zrt-flex"
        bordered
        titleKey="Q3 review"
        breadcrumb={<BackLink text="Performance" onClick={() => undefined} />}
      />
    ),
  },
};
