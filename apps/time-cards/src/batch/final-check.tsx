import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { undefinedIfMissing } from '@vandrel/time/account';
import type { FinalCheck as FinalCheckCounts } from '@vandrel/time/many-people';
import { type ManyPerson, nameOf, type ReviewProps } from '@vandrel/time/many-people-frame';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.batch.check';

type CheckedPerson = ManyPerson & Partial<FinalCheckCounts>;

/**
 * Lists what the time cards still lack up to that day. Employees with the most open issues come
 * first.
 */
const checkedPeople = ({ people, details, host }: ReviewProps<{ day: Day }, unknown>) =>
  list<CheckedPerson>()({
    key: ({ UserID }) => `${UserID}`,
    load: async () => {
      const request = { UserIDs: people.map(({ UserID }) => UserID), EffectiveDate: details.day };
      const answer = await host.account
        .call('ADMIN.BATCHACTION.GET_FINAL_CHECK', request)
        .catch(undefinedIfMissing);
      const counts = new Map((answer?.Employees ?? []).map((one) => [one.UserID, one]));
      return people.map((person): CheckedPerson => ({ ...person, ...counts.get(person.UserID) }));
    },
    columns: {
      name: {
        text: `${textPrefix}.name`,
        value: nameOf,
        draw: Person,
        sort: 'asc',
        search: true,
      },
      MissingPunchCount: {
        text: `${textPrefix}.missing`,
        draw: Missing,
        sort: 'desc',
        align: 'end',
      },
      UnapprovedCount: { text: `${textPrefix}.unapproved`, sort: 'desc', align: 'end' },
    },
    sortedBy: 'MissingPunchCount',
    size: 10,
    sizes: [10, 25, 50],
  });

const Person = ({ row }: { row: CheckedPerson }) => (
  <span className="card-batch-person">
    <span className="qel-list-name">{nameOf(row)}</span>
    {row.EmpIdentifier && <small>{row.EmpIdentifier}</small>}
  </span>
);

function Missing({ row: { MissingPunchCount: count } }: { row: CheckedPerson }) {
  if (!count) return count ?? '—';
  return (
    <span className="card-batch-warning">
      <QelIcon name="notification-exclamation-triangle" /> {count}
    </span>
  );
}

/** Narrow screens have no table header, so each figure has its own label. */
function PersonCard({ row }: { row: CheckedPerson }) {
  const text = useText<Key>();
  return (
    <div className="qel-list-main card-batch-checked">
      <Person row={row} />
      <span>
        {text(`${textPrefix}.missing`)}: <Missing row={row} />
      </span>
      <span>
        {text(`${textPrefix}.unapproved`)}: {row.UnapprovedCount ?? '—'}
      </span>
    </div>
  );
}

/** Shows which time cards are still incomplete, before they are closed. */
export function FinalCheck(review: ReviewProps<{ day: Day }, unknown>) {
  const people = useController(() => checkedPeople(review));
  return (
    <QelList
      list={people}
      label={`${textPrefix}.list`}
      narrowRow={(row) => <PersonCard row={row} />}
      autoId="vandrel.app.time.timecard.batchaction.closeorlocktimecards.finalcheck"
    />
  );
}
