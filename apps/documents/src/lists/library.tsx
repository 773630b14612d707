import { useController } from '@vandrel/framework/controller';
import { loadedOptionsFilter } from '@vandrel/framework/filters';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { loadOnce } from '@vandrel/framework/load';
import { useCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { DocumentActions } from '../actions/document-actions';
import { AddButton } from '../adding/add-button';
import { onDocumentChange } from '../data/changes';
import { libraryDocuments, mayManageLibrary } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { useDocumentsStage } from '../stage/stage';
import { categoriesOrNone, categoryColumn, choicesOf } from './category-names';
import { DocumentNameCell, RowMenu } from './cells';
import { DocumentList } from './document-list';
import { revealingChangeHandler } from './revealing-change-handler';

const messageArea = 'docmanagement-LIBRARY-list-error';

/** The documents that the firm offers to all its clients, such as posters and forms. */
export const Library = observer(function Library() {
  const stage = useDocumentsStage();
  const caid = useCompany().caid;
  const documents = useController(() => libraryList(caid));
  const actions = useController(() => new DocumentActions({ view: 'LIBRARY', caid }, documents));
  const { load } = useController(() => loadOnce(mayManageLibrary));
  const mayManage = load.value;
  return (
    <>
      <QelUnifiedHeader
        titleKey="documents.library.title"
        breadcrumb={
          <BackLink text="documents.company.title" onClick={() => void stage.steps.open()} />
        }
        actions={mayManage && <AddButton view="LIBRARY" />}
      />
      <DocumentList
        list={documents}
        actions={actions}
        label="documents.library.title"
        messageArea={messageArea}
        mayChange={mayManage}
        mayDelete={mayManage}
        mayMove={false}
        mayDeleteMany={false}
        empty={
          <QelEmptyStateMessage icon="quon-g-app-glyph-library" title="documents.library.empty" />
        }
      />
    </>
  );
});

function libraryList(caid: string) {
  const loadCategories = () => categoriesOrNone(caid, 'LIBRARY', messageArea);
  const documents = list<DocumentRecord>()({
    key: ({ id }) => id,
    async load() {
      const [rows, categories] = await Promise.all([libraryDocuments(), loadCategories()]);
      return { rows, categories };
    },
    columns: {
      baseName: {
        text: 'documents.name',
        value: nameOf,
        draw: DocumentNameCell,
        search: true,
        sort: 'asc',
      },
      category: { text: 'documents.category', sort: 'asc' },
      createdOn: { text: 'documents.addedOn', date: 'medium', sort: 'desc' },
      menu: { text: 'documents.actions', hasTools: true, draw: RowMenu },
    },
    extraColumns: ({ categories }) => ({
      category: { ...categoryColumn(categories), sort: 'asc' },
    }),
    sortedBy: 'baseName',
    filters: {
      category: loadedOptionsFilter(
        async () => choicesOf(await loadCategories()),
        [],
        'documents.category',
      ),
    },
    select: 'many',
    remember: 'documents.library',
    onChange: (again) =>
      onDocumentChange('LIBRARY', (change) => revealingChangeHandler(documents, again)(change)),
  });
  return documents;
}
