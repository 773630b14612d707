import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { useCompany } from '@vandrel/framework/place';
import { DocumentActions } from '../actions/document-actions';
import { documentsAnalytics } from '../analytics';
import { actionOf } from '../data/asked-action';
import { hasFirstTasks, openFirstTasks } from '../data/first-tasks';
import { nameOf } from '../data/name';
import type { DocumentAction, DocumentRecord } from '../data/records';
import { documentStatusOf } from '../data/status';
import { RequestActions } from '../requests/request-actions';
import { RequestButtons } from '../requests/request-buttons';
import type { Key } from '../texts/en';
import { Attention } from './attention';
import { DocumentList, useOpen } from './document-list';
import { myDocuments, ownDocumentsMessageArea } from './own-documents';

const buttonTexts: Partial<Record<DocumentAction, Key>> = {
  ACKNOWLEDGE: 'documents.acknowledge',
  E_SIGNATURE: 'documents.sign',
  FILLABLE_ESIGN: 'documents.sign',
  FILLABLE_FORM: 'documents.forms.fill',
};

/**
 * Shown if the list is empty. New employees find the documents that they have to sign among their
 * tasks.
 */
function NoDocuments() {
  const isNew = hasFirstTasks();
  return (
    <QelEmptyStateMessage
      icon="ico_document_list"
      title="documents.own.empty"
      description={isNew ? 'documents.own.emptyNew' : 'documents.own.emptyText'}
    >
      {isNew && <QelButton text="documents.tasks.open" onClick={openFirstTasks} />}
    </QelEmptyStateMessage>
  );
}

/** The user's own documents, with those that need attention at the top. */
export function MyDocuments() {
  const text = useText<Key>();
  const caid = useCompany().caid;
  const own = useController(() => myDocuments(caid));
  const actions = useController(() => new DocumentActions({ view: 'MY_DOCS', caid }, own.others));
  const requests = useController(() => new RequestActions({ view: 'MY_DOCS', caid }));
  const open = useOpen('MY_DOCS', own.others);
  const begin = (document: DocumentRecord) => {
    open(document);
    if (actionOf(document) === 'FILLABLE_FORM')
      documentsAnalytics.fillIn(document, documentStatusOf(document).day);
  };
  const buttonsFor = (document: DocumentRecord) =>
    document.isRequest ? (
      <RequestButtons requests={requests} request={document} />
    ) : (
      <QelButton size="small" onClick={() => begin(document)}>
        {text(buttonTexts[actionOf(document)] ?? 'documents.read')}{' '}
        <span className="sr-only">{nameOf(document)}</span>
      </QelButton>
    );
  return (
    <>
      <QelUnifiedHeader titleKey="documents.own.title" breadcrumb={<QelBackLink />} />
      <Attention documents={own} title="documents.attention.title">
        {buttonsFor}
      </Attention>
      <DocumentList
        list={own.others}
        actions={actions}
        label="documents.own.others"
        messageArea={ownDocumentsMessageArea}
        empty={<NoDocuments />}
      />
    </>
  );
}
