/*
 * Shows the card with all its parts, with content alone, as a collapsible card and around a table.
 * Three of the states share one paragraph, so they differ only in what the card itself adds.
 */
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import type { Page } from '../page';

/**
 * One element can stand in several cards because React elements are immutable descriptions; each
 * card renders its own paragraph from it.
 */
const content = <p>Three reviews are due by December 20.</p>;

/**
 * A card with only content passes neither a header nor actions, which shows what remains when the
 * optional parts are left out.
 */
export const page: Page = {
  states: {
    'With everything': () => (
      <QelCard
        className="zrt-flex"
        header="Performance reviews"
        description="Assigned to you"
        headerActions={<QelButton size="small" text="View all" />}
        actions={<QelButton kind="primary" text="Start a review" />}
      >
        {content}
      </QelCard>
    ),
    'Content only': () => <QelCard className="zrt-flex">{content}</QelCard>,
    Collapsible: () => (
      <QelCard className="zrt-flex" header="Scheduled reviews" collapsible>
        {content}
      </QelCard>
    ),
    'A table': () => (
      <QelCard className="zrt-flex" header="Payees">
        <table className="zrt-table">
          <thead>
            <tr>
              <th>Payee</th>
              <th>Amount</th>
            </tr>
          </thead>
          <tbody>
            <tr>
              <td>Alvarez, Marisol</td>
              <td>1,960.00</td>
            </tr>
          </tbody>
        </table>
      </QelCard>
    ),
  },
};
