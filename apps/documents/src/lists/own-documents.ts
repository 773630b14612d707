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
  /** Where it is told that the categories have no names. */
  messageArea: string;
  read(): Promise<DocumentRecord[]>;
  /** What changes of either list. */
  onChange(isNeedsAttn: boolean, take: (change: DocumentChange) => void): Remover;
  /** Under this name the list is found as it was left. */
  remember?: string;
  canSelect?(document: DocumentRecord): boolean;
}

/** A person's documents. One answer in two lists: what waits for them, and what is there to be found. */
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
      // What has to be done first stands first.
      columns: { baseName: { text: 'documents.name', value: nameOf }, due: { text: 'documents.status', value: dayOf, sort: 'asc' } },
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
        baseName: { text: 'documents.name', value: nameOf, draw: DocumentNameCell, search: true, sort: 'asc' },
        category: { text: 'documents.category', sort: 'asc' },
        standing: { text: 'documents.status', value: dayOf, draw: PersonDocumentStatusCell, sort: 'desc' },
        menu: { text: 'documents.actions', hasTools: true, draw: RowMenu },
        status: { text: 'documents.status', hidden: true },
        fileExtension: { text: 'documents.fileType', hidden: true },
      },
      extraColumns: ({ named }) => ({ category: { ...categoryColumn(named), sort: 'asc' } }),
      sortedBy: 'baseName',
      filters: {
        category: loadedOptionsFilter(async () => choicesOf(await categories()), [], 'documents.category'),
        fileExtension: loadedOptionsFilter(async () => this.fileTypes(), [], 'documents.fileType'),
        status: optionsFilter({ ACTIVE: 'documents.status.ACTIVE', EXPIRED: 'documents.status.EXPIRED' }, [], 'documents.status'),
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
      // Whoever tries again wants both.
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
    // The list shows only those of the types that are chosen already.
    const others = [...this.known.filter(({ isNeedsAttn }) => !isNeedsAttn), ...this.others.rows];
    return uniq(others.flatMap(({ fileExtension }) => fileExtension ?? [])).map((id) => ({ id, name: id.toUpperCase() }));
  }
}

export const ownDocumentsMessageArea = 'docmanagement-MY_DOCS-list-error';

/** Those of whoever is signed in. */
export const myDocuments = (caid: string) =>
  new DocumentListPair({
    caid,
    messageArea: ownDocumentsMessageArea,
    read: () => ownDocuments(caid),
    onChange: (isNeedsAttn, take) => onDocumentChange(isNeedsAttn ? 'NEEDS_ATTENTION' : 'MY_DOCS', take, caid),
    remember: 'documents.own',
  });
