import { lastNameFirst } from '@vandrel/core/person-name';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { TimePerson } from '@vandrel/time/records';
import type { ReactNode } from 'react';

interface RecordPageProps {
  person: TimePerson;
  title: string;
  information?: ReactNode;
  /** Where it says what has gone wrong. */
  messages: string;
  onBack(): unknown;
  /** At the foot, always in sight. */
  actions?: ReactNode;
  children: ReactNode;
}

/** One record on a phone, to be read or changed. */
export const RecordPage = ({ person, title, information, messages, onBack, actions, children }: RecordPageProps) => (
  <>
    <QelUnifiedHeader
      breadcrumb={<BackLink text={lastNameFirst(person.LastName, person.FirstName)} onClick={() => void onBack()} />}
      titleKey={title}
      information={information}
    />
    <QelMessages id={messages} />
    {children}
    {actions && <div className="person-record-foot">{actions}</div>}
  </>
);
