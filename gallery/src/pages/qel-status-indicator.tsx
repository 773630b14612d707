/*
 * Shows one indicator for each entry of a map, whose key is both the status type and the React
 * key.
 */
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { Page } from '../page';

const texts = {
  SUCCESS: 'Approved',
  WARNING: 'Unapproved',
  ERROR: 'Missing punch',
  INFORMATION: 'In review',
  WAITING: 'Waiting',
};

export const page: Page = {
  states: {
    Types: () => (
      <>
        {Object.entries(texts).map(([type, text]) => (
          <QelStatusIndicator key={type} statusType={type} text={text} />
        ))}
      </>
    ),
  },
};
