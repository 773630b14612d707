import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { List } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { escapeRegExp } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import { canDelete, canDownload, type DocumentActions, follow } from '../actions/document-actions';
import { addressOf, isLink } from '../actions/links';
import { nameOf } from '../data/name';
import type { DocumentAction, DocumentRecord } from '../data/records';
import { statusOf } from '../data/status';
import type { Key } from '../texts/en';

interface ListInUse {
  list: List<any, any>;
  actions: DocumentActions;
  /** Left out, nobody may. */
  mayDelete?: boolean;
}
/** What the cells of a list know beside their row. */
export const ListContext = createContext<ListInUse | undefined>(undefined);
const useList = () => useContext(ListContext)!;

export const askedFor: Record<DocumentAction, Key> = {
  ACKNOWLEDGE: 'documents.asks.ACKNOWLEDGE',
  E_SIGNATURE: 'documents.asks.E_SIGNATURE',
  FILLABLE_FORM: 'documents.asks.FILLABLE_FORM',
  FILLABLE_ESIGN: 'documents.asks.FILLABLE_ESIGN',
  UPLOAD_REQUEST: 'documents.asks.UPLOAD_REQUEST',
  NONE: 'documents.asks.NONE',
};

function iconOf(document: DocumentRecord): string {
  if (isLink(document)) return 'link-out';
  return document.companyDocumentRequest || document.isRequest ? 'cloud-arrow-up' : 'document-note';
}

/** What kind of thing it is, its name with what somebody looks for, and the kind of file. */
export const Name = observer(function Name({ row }: { row: DocumentRecord }) {
  const { list } = useList();
  return (
    <span className="documents-name">
      <QelIcon name={iconOf(row)} />
      <span className="qel-list-name">
        <Marked text={nameOf(row)} search={list.search} />
        {row.fileExtension && !isLink(row) && <small>{row.fileExtension.toUpperCase()}</small>}
      </span>
    </span>
  );
});

function Marked({ text, search }: { text: string; search: string }) {
  const words = search.trim().split(/\s+/).filter(Boolean).map(escapeRegExp);
  if (words.length === 0) return text;
  return text.split(new RegExp(`(${words.join('|')})`, 'i')).map((part, at) => (at % 2 ? <mark key={at}>{part}</mark> : part));
}

const looks = { imminent: 'ERROR', soon: 'WARNING' } as const;

/** How a person's document stands, the nearer its day the louder. */
export function PersonStatus({ row }: { row: DocumentRecord }) {
  const text = useText<Key>();
  const dates = useDates();
  const { text: status, on, urgency } = statusOf(row);
  if (!status) return null;
  const said = text(`documents.status.${status}`, on ? dates.day(on) : '');
  return urgency ? <QelStatusIndicator statusType={looks[urgency]} text={said} /> : <span>{said}</span>;
}

/** People see a company's document as long as it is active. */
export function CompanyStatus({ row: { status } }: { row: DocumentRecord }) {
  const text = useText<Key>();
  const said = text(`documents.status.${status}`);
  return status === 'ACTIVE' ? said : <QelStatusIndicator statusType={status === 'UPCOMING' ? 'INFORMATION' : 'WAITING'} text={said} />;
}

/** What can be done with one document. */
export function RowMenu({ row }: { row: DocumentRecord }) {
  const text = useText<Key>();
  const { actions, mayDelete } = useList();
  const { view } = actions.shelf;
  const options = (): RowMenuOption[] => [
    ...(isLink(row) ? [{ text: 'documents.openLink', onClick: () => follow(view, row) }] : []),
    ...(canDownload(row) || (row.externalReferences && addressOf(row, 'DOWNLOAD'))
      ? [
          {
            text: 'documents.download',
            disabled: actions.downloading.isOn,
            onClick: () => (isLink(row) ? follow(view, row, 'DOWNLOAD') : actions.downloading.run([row])),
          },
        ]
      : []),
    ...(mayDelete && canDelete(row) ? [{ text: 'qel.core.label.delete', onClick: () => actions.delete([row]) }] : []),
  ];
  return options().length > 0 && <QelRowMenu label={text('documents.actionsFor', nameOf(row))} options={options} />;
}

/** A document where there is no room for a table: only what is unusual about it is said. */
export const Card = observer(function Card({ row }: { row: DocumentRecord }) {
  const { list, actions } = useList();
  const category = list.columns['category']?.texts?.[row.category];
  const isOwn = actions.shelf.view === 'MY_DOCS';
  return (
    <>
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          <Name row={row} />
        </button>
        <p className="documents-card">
          {category && <span>{category}</span>}
          {isOwn ? <PersonStatus row={row} /> : row.status !== 'ACTIVE' && <CompanyStatus row={row} />}
        </p>
      </div>
      <RowMenu row={row} />
    </>
  );
});
