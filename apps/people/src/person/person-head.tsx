import './person.css';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { initialsOf, nameOf, type Person } from '@vandrel/people/person';
import type { ReactNode } from 'react';

interface PersonHeadProps {
  person: Person;
  heading: 'h1' | 'h2' | 'strong';
  /** Shown below the name, beside the job. */
  children?: ReactNode;
}

export function PersonHead({
  person: { names, photoId, worker },
  heading: Heading,
  children,
}: PersonHeadProps) {
  const jobAndUnit = [worker?.jobTitle, worker?.organizationUnit].filter(Boolean).join(' · ');
  return (
    <div className="people-head">
      <QelAvatar
        imageId={photoId}
        initials={initialsOf(names)}
        round={!names.companyName}
        size="large"
      />
      <div>
        <Heading>{nameOf(names)}</Heading>
        {jobAndUnit && <p>{jobAndUnit}</p>}
        {children}
      </div>
    </div>
  );
}
