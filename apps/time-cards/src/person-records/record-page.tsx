import { lastNameFirst } from '@vandrel/core/person-name';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { TimePerson } from '@vandrel/time/records';
import type { ReactNode } from 'react';

interface RecordPageProps {
  person: TimePerson;
  title: string;
  information?: ReactNode;
  /** The id of the message area. */
  messages: string;
  onBack(): unknown;
  /** Buttons at the bottom, which are always visible. */
  actions?: ReactNode;
  children: ReactNode;
}

/** The page for reading or editing one record, on phones only. */
export const RecordPage = ({
  person,
  title,
  information,
  messages,
  onBack,
  actions,
  children,
}: RecordPageProps) => (
  <>
    <QelUnifiedHeader
      breadcrumb={
        <BackLink
          text={lastNameFirst(person.LastName, person.FirstName)}
          onClick={() => void onBack()}
        />
      }
      titleKey={title}
      information={information}
    />
    <QelMessages id={messages} />
    {children}
    {actions && <div className="person-record-foot">{actions}</div>}
  </>
);
