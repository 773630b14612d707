import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { initialsOf, nameOf, type Person } from '@vandrel/people/person';

interface CellProps {
  row: Person;
}

/** The person's name. On narrow screens it includes the job, which has no column there. */
export const PersonName = ({ row: { names, photoId, worker } }: CellProps) => (
  <span className="people-name">
    <QelAvatar
      imageId={photoId}
      initials={initialsOf(names)}
      round={!names.companyName}
      size="small"
    />
    <span className="qel-list-name">
      {nameOf(names, { order: 'last' })}
      {worker?.jobTitle && <small>{worker.jobTitle}</small>}
    </span>
  </span>
);
