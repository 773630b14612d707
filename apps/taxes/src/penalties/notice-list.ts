import { asSearchText } from '@vandrel/core/search-text';
import { list } from '@vandrel/framework/list';
import type { Load } from '@vandrel/framework/load';
import { capitalize, orderBy, partition } from 'es-toolkit';
import { closedPenalty } from '../shared/codes';
import type { Penalty } from '../shared/records';

export interface NoticeListProps {
  kind: 'open' | 'closed';
  notices: Load<readonly Penalty[], [string]>;
  isNarrow: boolean;
}

const isClosed = ({ status }: Penalty) => asSearchText(status) === closedPenalty;

/**
 * Returns the list of notices. The newest comes first, also among those that are equal in the
 * sorted column.
 */
export const noticeList = ({ kind, notices, isNarrow }: NoticeListProps) =>
  list<Penalty>()({
    key: ({ id }) => id,
    subject: () => notices.value,
    load: async (all = []) => {
      const [closed, open] = partition(all, isClosed);
      return kind === 'closed'
        ? orderBy(closed, [({ lastModifiedDate = '' }) => lastModifiedDate], ['desc'])
        : orderBy(open, ['createdDate'], ['desc']);
    },
    columns: {
      agencyName: {
        text: 'taxes.penalties.agency',
        value: ({ agencyName, taxName, id }) => agencyName ?? taxName ?? id,
        sort: 'asc',
      },
      taxName: { text: 'taxes.penalties.tax', sort: 'asc' },
      period: { text: 'taxes.penalties.period', sort: 'asc' },
      amount: { text: 'taxes.penalties.amount', money: true, sort: 'asc' },
      createdDate: {
        text: 'taxes.penalties.received',
        date: 'medium',
        sort: 'asc',
        // A card on a phone shows no column names, and two dates without names would be unclear.
        ...(kind === 'closed' && { phone: false }),
      },
      lastModifiedDate: {
        text: 'taxes.penalties.closedOn',
        date: 'medium',
        sort: 'asc',
        hidden: kind !== 'closed',
      },
      status: {
        text: 'taxes.penalties.status',
        value: ({ status }) => capitalize(status),
        sort: 'asc',
        hidden: kind === 'closed',
      },
    },
    size: isNarrow ? 5 : 10,
    ...(!isNarrow && { sizes: [10, 25, 50] }),
  });
