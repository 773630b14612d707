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
import { revealingChangeHandler } from './revealing-change-handler';

const key = ({ id }: DocumentRecord) => id;
const statusDayOf = (document: DocumentRecord) => documentStatusOf(document).day;

/** The documents that need attention, or all others. */
export type ListPart = 'attention' | 'others';

interface Source {
  caid: string;
  /** The message area for errors when the categories are loaded. */
  messageArea: string;
  load(): Promise<DocumentRecord[]>;
  /** Calls `applyChange` when documents of one of the two lists change. */
  onChange(part: ListPart, applyChange: (change: DocumentChange) => void): Remover;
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
  private loading: Promise<DocumentRecord[]> | undefined = undefined;
  private lastLoaded: readonly DocumentRecord[] = [];

  constructor(private readonly source: Source) {
    const { caid, messageArea, onChange, remember, canSelect } = source;
    const loadCategories = () => categoriesOrNone(caid, 'ALL', messageArea);
    this.attention = list<DocumentRecord>()({
      key,
      load: async () => {
        const documents = await this.load('attention');
        return sortBy(documents, [nameOf]);
      },
      // The earliest due day comes first.
      columns: {
        baseName: { text: 'documents.name', value: nameOf },
        due: { text: 'documents.status', value: statusDayOf, sort: 'asc' },
      },
      sortedBy: 'due',
      onChange: (again) => onChange('attention', listChangeHandler(this.attention, again)),
    });
    this.others = list<DocumentRecord>()({
      key,
      load: async () => {
        const [rows, categories] = await Promise.all([this.load('others'), loadCategories()]);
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
        standing: {
          text: 'documents.status',
          value: statusDayOf,
          draw: PersonDocumentStatusCell,
          sort: 'desc',
        },
        menu: { text: 'documents.actions', hasTools: true, draw: RowMenu },
        status: { text: 'documents.status', hidden: true },
        fileExtension: { text: 'documents.fileType', hidden: true },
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
      onChange: (again) => onChange('others', revealingChangeHandler(this.others, again)),
    });
  }

  connect(place: Place) {
    return [
      ...this.attention.connect(place),
      ...this.others.connect(place),
      // When the user loads one list again after an error, the other one is loaded, too.
      reaction(
        () => this.others.state === 'loading',
        (isLoading) => {
          if (isLoading) void this.attention.reload();
        },
      ),
    ];
  }

  private async load(part: ListPart): Promise<DocumentRecord[]> {
    this.loading ??= this.source.load().finally(() => {
      this.loading = undefined;
    });
    this.lastLoaded = await this.loading;
    return this.lastLoaded.filter(({ isNeedsAttn }) => isNeedsAttn === (part === 'attention'));
  }

  private fileTypes() {
    // The list only has rows that match the current filter. The other file types are taken from the
    // last response.
    const lastLoaded = this.lastLoaded.filter(({ isNeedsAttn }) => !isNeedsAttn);
    const documents = [...lastLoaded, ...this.others.rows];
    const extensions = documents.flatMap(({ fileExtension }) => fileExtension ?? []);
    return uniq(extensions).map((id) => ({ id, name: id.toUpperCase() }));
  }
}

export const ownDocumentsMessageArea = 'docmanagement-MY_DOCS-list-error';

export const myDocuments = (caid: string) =>
  new DocumentListPair({
    caid,
    messageArea: ownDocumentsMessageArea,
    load: () => ownDocuments(caid),
    onChange: (part, applyChange) =>
      onDocumentChange(part === 'attention' ? 'NEEDS_ATTENTION' : 'MY_DOCS', applyChange, caid),
    remember: 'documents.own',
  });
