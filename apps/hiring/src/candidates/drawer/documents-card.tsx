import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useOpenedCandidate } from '../opened/opened-candidate';
import type { Key } from '../texts/en';
import type { DocumentDrawerContext } from './document-drawer';

export const DocumentsCard = observer(function DocumentsCard() {
  const text = useText<Key>();
  const dates = useDates();
  const { candidate, rights, subject, drawer } = useOpenedCandidate();
  const { hasResume, hasCoverLetter, documents = [] } = candidate;
  const open = (document: Omit<DocumentDrawerContext, 'subject'>) =>
    void drawer.open('vandrel.app.candidatemanagement.drawers.candidateDocument', {
      subject,
      ...document,
    });
  const isEmpty = !hasResume && !hasCoverLetter && documents.length === 0;
  return (
    <QelCard
      header="candidate.documents"
      headerActions={
        rights.change && (
          <QelButton
            kind="tertiary"
            size="small"
            text="candidate.documents.add"
            onClick={() => void drawer.open('CandidateDocumentUploadDrawer', subject)}
          />
        )
      }
    >
      {isEmpty ? (
        <p className="candidate-hint">{text('candidate.documents.none')}</p>
      ) : (
        <QelCardList>
          {hasResume && (
            <Document name={text('candidate.resume')} onOpen={() => open({ kind: 'resume' })} />
          )}
          {hasCoverLetter && (
            <Document
              name={text('candidate.coverLetter')}
              onOpen={() => open({ kind: 'coverLetter' })}
            />
          )}
          {documents.map(({ documentId, fileName, added }) => (
            <Document
              key={documentId}
              name={fileName}
              added={dates.day(added)}
              onOpen={() => open({ kind: 'document', documentId, fileName })}
            />
          ))}
        </QelCardList>
      )}
    </QelCard>
  );
});

const Document = ({ name, added, onOpen }: { name: string; added?: string; onOpen(): void }) => (
  <QelRow onOpen={onOpen} className="candidate-document">
    <QelIcon name="document-note" />
    <span>{name}</span>
    {added && <small>{added}</small>}
  </QelRow>
);
