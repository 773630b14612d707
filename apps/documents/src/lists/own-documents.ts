import { loadedOptionsFilter, optionsFilter } from '@vandrel/framework/filters';
import { type List, list } from '@vandrel/framework/list';
import type { Place } from '@vandrel/framework/place';
import type { Remover } from '@vandrel/framework/remover';
import { sortBy, uniq } from 'es-toolkit';
import { reaction } from 'mobx';
import { type DocumentChange, listChangeHandler, onDocumentChange } from '../data/changes';
import { ownDocuments } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { documentStatusOf } from '../data/status';
import { categoriesOrNone, categoryColumn, choicesOf } from './category-names';
import { DocumentNameCell, PersonDocumentStatusCell, RowMenu } from './cells';
import { revealingChangeHandler } from './in-sight';

const key = ({ id }: DocumentRecord) => id;
const dayOf = (document: DocumentRecord) => documentStatusOf(document).day;

interface Source {
  caid: string;
  /** The message area for errors when the categories are loaded. */
  messageArea: string;
  read(): Promise<DocumentRecord[]>;
  /** Calls `take` when documents of one of the two lists change. */
  onChange(isNeedsAttn: boolean, take: (change: DocumentChange) => void): Remover;
  /** The key under which the list's state is kept, such as its search and filters. */
  remember?: string;
  canSelect?(document: DocumentRecord): boolean;
}

/**
 * A person's documents in two lists: those that need attention, and all others. One request loads
 * both.
 */
export class DocumentListPair {
  readonly attention: List<DocumentRecord, any>;
  readonly others: List<DocumentRecord, any>;
  private reading: Promise<DocumentRecord[]> | undefined = undefined;
  private known: readonly DocumentRecord[] = [];

  constructor(private readonly source: Source) {
    const { caid, messageArea, onChange, remember, canSelect } = source;
    const categories = () => categoriesOrNone(caid, 'ALL', messageArea);
    this.attention = list<DocumentRecord>()({
      key,
      load: async () => sortBy(await this.read(true), [nameOf]),
      // The earliest due day comes first.
      columns: {
        baseName: { text: 'documents.name', value: nameOf },
        due: { text: 'documents.status', value: dayOf, sort: 'asc' },
      },
      sortedBy: 'due',
      onChange: (again) => onChange(true, listChangeHandler(this.attention, again)),
    });
    this.others = list<DocumentRecord>()({
      key,
      load: async () => {
        const [rows, named] = await Promise.all([this.read(false), categories()]);
        return { rows, named };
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
        standing: {
          text: 'documents.status',
          value: dayOf,
          draw: PersonDocumentStatusCell,
          sort: 'desc',
        },
        menu: { text: 'documents.actions', hasTools: true, draw: RowMenu },
        status: { text: 'documents.status', hidden: true },
        fileExtension: { text: 'documents.fileType', hidden: true },
      },
      extraColumns: ({ named }) => ({ category: { ...categoryColumn(named), sort: 'asc' } }),
      sortedBy: 'baseName',
      filters: {
        category: loadedOptionsFilter(
          async () => choicesOf(await categories()),
          [],
          'documents.category',
        ),
        fileExtension: loadedOptionsFilter(async () => this.fileTypes(), [], 'documents.fileType'),
        status: optionsFilter(
          { ACTIVE: 'documents.status.ACTIVE', EXPIRED: 'documents.status.EXPIRED' },
          [],
          'documents.status',
        ),
      },
      select: 'many',
      canSelect,
      remember,
      onChange: (again) => onChange(false, revealingChangeHandler(this.others, again)),
    });
  }

  connect(place: Place) {
    return [
      ...this.attention.connect(place),
      ...this.others.connect(place),
      // When the user loads one list again after an error, the other one is loaded, too.
      reaction(
        () => this.others.state === 'loading',
        (isLoading) => isLoading && void this.attention.again(),
      ),
    ];
  }

  private async read(isNeedsAttn: boolean): Promise<DocumentRecord[]> {
    this.reading ??= this.source.read().finally(() => {
      this.reading = undefined;
    });
    this.known = await this.reading;
    return this.known.filter((document) => document.isNeedsAttn === isNeedsAttn);
  }

  private fileTypes() {
    // The list only has rows that match the current filter. The other file types are taken from the
    // last response.
    const others = [...this.known.filter(({ isNeedsAttn }) => !isNeedsAttn), ...this.others.rows];
    return uniq(others.flatMap(({ fileExtension }) => fileExtension ?? [])).map((id) => ({
      id,
      name: id.toUpperCase(),
    }));
  }
}

export const ownDocumentsMessageArea = 'docmanagement-MY_DOCS-list-error';

export const myDocuments = (caid: string) =>
  new DocumentListPair({
    caid,
    messageArea: ownDocumentsMessageArea,
    read: () => ownDocuments(caid),
    onChange: (isNeedsAttn, take) =>
      onDocumentChange(isNeedsAttn ? 'NEEDS_ATTENTION' : 'MY_DOCS', take, caid),
    remember: 'documents.own',
  });
