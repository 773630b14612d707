import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { initialsOf, type NameParts, nameOf } from '@vandrel/people/person';
import type { FoundPerson } from '@vandrel/people/search';

const namesOf = ({
  worker: { isCompanyContractor, companyName, partyName } = {},
}: FoundPerson): NameParts => ({
  ...partyName,
  ...(isCompanyContractor && { companyName }),
});

export const workerName = (person: FoundPerson): string =>
  nameOf(namesOf(person), { order: 'last' });

export function WorkerNameCell({ row }: { row: FoundPerson }) {
  const names = namesOf(row);
  return (
    <span className="setup-worker">
      <QelAvatar initials={initialsOf(names)} round={!names.companyName} size="small" />
      <span className="qel-list-name">{workerName(row)}</span>
    </span>
  );
}
