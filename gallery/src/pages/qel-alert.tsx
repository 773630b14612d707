/*
 * Shows the alert in each listed status, with a button as its child, and with a header, a list and
 * a close button together. The states are independent and keep no data. The button and the close
 * button lead to no change here, so the gallery shows only how they look.
 */
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import type { Page } from '../page';

/**
 * `as const` keeps the literal types, so that each entry fits the `status` prop instead of
 * widening to `string`.
 */
const statuses = ['ERROR', 'WARNING', 'INFORMATION', 'SUCCESS'] as const;

export const page: Page = {
  states: {
    Statuses: () => (
      <>
        {statuses.map((status) => (
          <QelAlert
            key={status}
            className="zrt-flex"
            status={status}
            text="Two payees need your attention before you submit."
          />
        ))}
      </>
    ),
    'With an action': () => (
      <QelAlert
        className="zrt-flex"
        status="WARNING"
        text="Some hours came in after you had entered them."
      >
        <QelButton size="small" text="Take them over" />
      </QelAlert>
    ),
    'With a header, a list and a close button': () => (
      <QelAlert
        className="zrt-flex"
        status="WARNING"
        header="{0} files are too large"
        args={[2]}
        text="A file may have up to 25 MB."
        onDismiss={() => undefined}
      >
        <ul>
          <li>Handbook.pdf</li>
          <li>Floor plan.png</li>
        </ul>
      </QelAlert>
    ),
  },
};
