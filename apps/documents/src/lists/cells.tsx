import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { Marked } from '@vandrel/framework/kit/marked';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { List } from '@vandrel/framework/list';
import { codeText, useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import {
  canDelete,
  canDownload,
  type DocumentActions,
  openLinkedDocument,
} from '../actions/document-actions';
import { addressOf, isLink } from '../actions/links';
import { documentsAnalytics, editingAnalytics } from '../analytics';
import { actionOf, isSignature } from '../data/asked-action';
import { figuresOf } from '../data/list-figures';
import { nameOf } from '../data/name';
import type { DocumentAction, DocumentRecord } from '../data/records';
import { documentStatusOf } from '../data/status';
import { menuIdOf, menuOf } from '../editing/document-menu';
import { useDocumentsStage } from '../stage/stage';
import type { Key } from '../texts/en';

export interface ListContextValue {
  list: List<any, any>;
  actions: DocumentActions;
  /** If missing, the user may not change documents. */
  mayChange?: boolean;
  mayDelete?: boolean;
  /**
   * Returns whether the user may see the document's content. If missing, they may see all
   * documents.
   */
  mayRead?(row: any): boolean;
  /**
   * Returns the menu options of a row, in addition to the general ones. If missing, they are those
   * of a company document.
   */
  menuOptionsOf?(row: any): readonly RowMenuOption[];
}
/** What the cells of a list need besides their row. */
export const ListContext = createContext<ListContextValue | undefined>(undefined);
const useList = () => useContext(ListContext)!;

export const requiredActionTexts: Record<DocumentAction, Key> = {
  ACKNOWLEDGE: 'documents.asks.ACKNOWLEDGE',
  E_SIGNATURE: 'documents.asks.E_SIGNATURE',
  FILLABLE_FORM: 'documents.asks.FILLABLE_FORM',
  FILLABLE_ESIGN: 'documents.asks.FILLABLE_ESIGN',
  UPLOAD_REQUEST: 'documents.asks.UPLOAD_REQUEST',
  NONE: 'documents.asks.NONE',
};

function iconOf(document: DocumentRecord): string {
  if (isLink(document)) return 'link-out';
  return document.companyDocumentRequest || document.reqPending
    ? 'cloud-arrow-up'
    : 'document-note';
}

/**
 * Shows an icon for the kind of document, its name with the search text highlighted, and its file
 * type.
 */
export const DocumentNameCell = observer(function Name({ row }: { row: DocumentRecord }) {
  const { list, mayRead } = useList();
  return (
    <span className="documents-name">
      <QelIcon name={mayRead?.(row) === false ? 'lock-locked' : iconOf(row)} />
      <span className="qel-list-name">
        <Marked text={nameOf(row)} sought={list.search} />{' '}
        {row.fileExtension && !isLink(row) && <small>{row.fileExtension.toUpperCase()}</small>}
      </span>
    </span>
  );
});

const statusTypes = { imminent: 'ERROR', soon: 'WARNING' } as const;

/**
 * Shows the status of a person's document. It is more prominent if the due day or the expiry is
 * near.
 */
export function PersonDocumentStatusCell({ row }: { row: DocumentRecord }) {
  const text = useText<Key>();
  const dates = useDates();
  const { text: status, day, urgency } = documentStatusOf(row);
  if (!status) return null;
  const statusText = text(`documents.status.${status}`, dates.day(day));
  const statusType = status === 'overdue' ? 'ERROR' : urgency && statusTypes[urgency];
  if (!statusType) return <span>{statusText}</span>;
  return <QelStatusIndicator statusType={statusType} text={statusText} />;
}

/** Shows the status of a company document. Only active documents can be seen by readers. */
export function CompanyDocumentStatusCell({ row: { status } }: { row: DocumentRecord }) {
  const statusText = codeText('documents.status.', status);
  if (status === 'ACTIVE' || !status) return statusText;
  return (
    <QelStatusIndicator
      statusType={status === 'UPCOMING' ? 'INFORMATION' : 'WAITING'}
      text={statusText}
    />
  );
}

export function RowMenu({ row }: { row: DocumentRecord }) {
  const text = useText<Key>();
  const { list, actions, mayChange = false, mayDelete, mayRead, menuOptionsOf } = useList();
  const { view } = actions.shelf;
  const stage = useDocumentsStage();
  const isReadable = mayRead?.(row) ?? true;
  const isExternalFile = row.externalReferences && addressOf(row, 'DOWNLOAD');
  // Administrators can't delete a document that the person has to sign.
  const isToSignByPerson = view === 'PEOPLE' && isSignature(actionOf(row));
  const editForm = () => {
    editingAnalytics.openForm(row, figuresOf(list));
    stage.open({ document: row, view, isEdited: true });
  };
  const idOf = (option: string) => menuIdOf(view, option);
  const optionsOf =
    menuOptionsOf ?? (() => menuOf({ document: row, shelf: actions.shelf }, mayChange));
  const options = (): RowMenuOption[] => {
    const offered: RowMenuOption[] = [];
    if (isReadable && isLink(row))
      offered.push({
        text: 'documents.openLink',
        autoId: idOf('openLink'),
        onClick: () => openLinkedDocument(view, row),
      });
    if (isReadable && (canDownload(row) || isExternalFile))
      offered.push({
        text: 'documents.download',
        autoId: idOf('download'),
        disabled: actions.downloading.isRunning,
        onClick: () =>
          isLink(row) ? openLinkedDocument(view, row, 'DOWNLOAD') : actions.downloading.run([row]),
      });
    offered.push(...optionsOf(row));
    if (mayChange && view === 'COMPANY' && row.isFillable)
      offered.push({
        text: 'documents.editor.edit',
        autoId: idOf('editForm'),
        onClick: editForm,
      });
    if (mayDelete && canDelete(row) && !isToSignByPerson)
      offered.push({
        text: 'qel.core.label.delete',
        autoId: idOf('deleteDoc'),
        onClick: () => actions.delete([row]),
      });
    return offered;
  };
  return (
    options().length > 0 && (
      <QelRowMenu
        label={text('documents.actionsFor', nameOf(row))}
        options={options}
        onOpen={() => documentsAnalytics.options(view, row)}
      />
    )
  );
}

/**
 * Shows a document as a card, if there isn't enough room for a table. Only unusual details are
 * shown.
 */
export const NarrowDocumentRow = observer(function Card({ row }: { row: DocumentRecord }) {
  const text = useText<Key>();
  const { list, actions, mayRead } = useList();
  const isReadable = mayRead?.(row) ?? true;
  const category = list.columns['category']?.texts?.[row.category];
  const isOfPerson = actions.shelf.view === 'MY_DOCS' || actions.shelf.view === 'PEOPLE';
  return (
    <>
      <div className="qel-list-main">
        {isReadable ? (
          <button type="button" className="qel-list-open">
            <DocumentNameCell row={row} />
          </button>
        ) : (
          <DocumentNameCell row={row} />
        )}
        <p className="documents-card">
          {category && <span>{category}</span>}
          {isOfPerson ? (
            <PersonDocumentStatusCell row={row} />
          ) : (
            row.status !== 'ACTIVE' && <CompanyDocumentStatusCell row={row} />
          )}
          {!isReadable && <span>{text('documents.person.closed')}</span>}
        </p>
      </div>
      <RowMenu row={row} />
    </>
  );
});
