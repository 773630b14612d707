import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { actionOf } from '../data/asked-action';
import { nameOf, previousSignerNameOf } from '../data/name';
import type { DocumentAction, DocumentRecord } from '../data/records';
import type { Key } from '../texts/en';
import { PersonDocumentStatusCell, requiredActionTexts } from './cells';
import type { DocumentListPair } from './own-documents';

interface AttentionProps {
  documents: DocumentListPair;
  title: Key;
  children(document: DocumentRecord): ReactNode;
}

const requiredActionOf = (document: DocumentRecord): DocumentAction =>
  document.isRequest ? 'UPLOAD_REQUEST' : actionOf(document);

/** Lists the documents that need attention, with what to do and by when. */
export const Attention = observer(function Attention({
  documents,
  title,
  children,
}: AttentionProps) {
  const text = useText<Key>();
  const { rows } = documents.attention;
  if (rows.length === 0) return null;
  return (
    <QelCard
      header={text(title, rows.length)}
      className="documents-attention"
      autoId="docmanagement.attention"
    >
      <QelCardList>
        {rows.map((document) => {
          const previousSigner = previousSignerNameOf(document);
          const action = previousSigner ? 'E_SIGNATURE' : requiredActionOf(document);
          return (
            <QelRow key={document.id}>
              <span className="documents-waiting">
                <strong>{nameOf(document)}</strong>
                <span>
                  <span>{text(requiredActionTexts[action])}</span>
                  {previousSigner ? (
                    <span>{text('documents.signedBefore', previousSigner)}</span>
                  ) : (
                    <PersonDocumentStatusCell row={document} />
                  )}
                </span>
              </span>
              {children(document)}
            </QelRow>
          );
        })}
      </QelCardList>
    </QelCard>
  );
});
