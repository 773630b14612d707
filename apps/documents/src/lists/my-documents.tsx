import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { QelTrail } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { DocumentActions } from '../actions/document-actions';
import { actionOf } from '../data/asked-action';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import type { Key } from '../texts/en';
import { askedFor, PersonStatus } from './cells';
import { DocumentList, useOpen } from './document-list';
import { errors, OwnDocuments } from './own-documents';

/** The documents of whoever is signed in, first those that wait for them. */
export function MyDocuments() {
  const caid = usePlace().company!.caid;
  const own = useController(() => new OwnDocuments(caid));
  const actions = useController(() => new DocumentActions({ view: 'MY_DOCS', caid }));
  return (
    <>
      <QelUnifiedHeader titleKey="documents.own.title" breadcrumb={<QelTrail />} />
      <Attention own={own} />
      <DocumentList
        list={own.others}
        actions={actions}
        label="documents.own.others"
        errors={errors}
        empty={<QelEmptyStateMessage icon="ico_document_list" title="documents.own.empty" description="documents.own.emptyText" />}
      />
    </>
  );
}

const Attention = observer(function Attention({ own }: { own: OwnDocuments }) {
  const text = useText<Key>();
  const open = useOpen('MY_DOCS', (id) => own.others.columns['category']?.texts?.[id]);
  const { rows } = own.attention;
  if (rows.length === 0) return null;
  return (
    <QelCard header={text('documents.attention.title', rows.length)} className="documents-attention" autoId="docmanagement.attention">
      <QelRows>
        {rows.map((document) => (
          <Waiting key={document.id} document={document} onOpen={open} />
        ))}
      </QelRows>
    </QelCard>
  );
});

/** What is asked of its reader, and by when. */
function Waiting({ document, onOpen }: { document: DocumentRecord; onOpen(document: DocumentRecord): unknown }) {
  const text = useText<Key>();
  const action = actionOf(document);
  return (
    <QelRow>
      <span className="documents-waiting">
        <strong>{nameOf(document)}</strong>
        <span>
          <span>{text(askedFor[document.isRequest ? 'UPLOAD_REQUEST' : action])}</span>
          <PersonStatus row={document} />
        </span>
      </span>
      {!document.isRequest && (
        <QelButton
          size="small"
          text={action === 'ACKNOWLEDGE' ? 'documents.acknowledge' : 'documents.read'}
          onClick={() => void onOpen(document)}
        />
      )}
    </QelRow>
  );
}
