import { chosen, options } from '@vandrel/framework/filters';
import { type List, list } from '@vandrel/framework/list';
import type { Place } from '@vandrel/framework/place';
import type { Remover } from '@vandrel/framework/remover';
import { sortBy, uniq } from 'es-toolkit';
import { reaction } from 'mobx';
import { type DocumentChange, onDocumentChange, taking } from '../data/changes';
import { ownDocuments } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { statusOf } from '../data/status';
import { categoriesFor, categoryColumn, choicesOf } from './category-names';
import { Name, PersonStatus, RowMenu } from './cells';
import { takingInSight } from './in-sight';

const key = ({ id }: DocumentRecord) => id;
const dayOf = (document: DocumentRecord) => statusOf(document).on;

interface Source {
  caid: string;
  /** Where it is told that the categories have no names. */
  errors: string;
  read(): Promise<DocumentRecord[]>;
  /** What changes of either list. */
  hear(isNeedsAttn: boolean, take: (change: DocumentChange) => void): Remover;
  /** Under this name the list is found as it was left. */
  remember?: string;
  canSelect?(document: DocumentRecord): boolean;
}

/** A person's documents. One answer in two lists: what waits for them, and what is there to be found. */
export class PersonalDocuments {
  readonly attention: List<DocumentRecord, any>;
  readonly others: List<DocumentRecord, any>;
  private reading: Promise<DocumentRecord[]> | undefined = undefined;
  private known: readonly DocumentRecord[] = [];

  constructor(private readonly source: Source) {
    const { caid, errors, hear, remember, canSelect } = source;
    const categories = () => categoriesFor(caid, 'ALL', errors);
    this.attention = list<DocumentRecord>()({
      key,
      load: async () => sortBy(await this.read(true), [nameOf]),
      // What has to be done first stands first.
      columns: { baseName: { text: 'documents.name', value: nameOf }, due: { text: 'documents.status', value: dayOf, sort: 'asc' } },
      sorted: 'due',
      onChange: (again) => hear(true, taking(this.attention, again)),
    });
    this.others = list<DocumentRecord>()({
      key,
      load: async () => {
        const [rows, named] = await Promise.all([this.read(false), categories()]);
        return { rows, named };
      },
      columns: {
        baseName: { text: 'documents.name', value: nameOf, draw: Name, search: true, sort: 'asc' },
        category: { text: 'documents.category', sort: 'asc' },
        standing: { text: 'documents.status', value: dayOf, draw: PersonStatus, sort: 'desc' },
        menu: { text: 'documents.actions', hasTools: true, draw: RowMenu },
        status: { text: 'documents.status', hidden: true },
        fileExtension: { text: 'documents.fileType', hidden: true },
      },
      layout: ({ named }) => ({ category: { ...categoryColumn(named), sort: 'asc' } }),
      sorted: 'baseName',
      filters: {
        category: chosen(async () => choicesOf(await categories()), [], 'documents.category'),
        fileExtension: chosen(async () => this.fileTypes(), [], 'documents.fileType'),
        status: options({ ACTIVE: 'documents.status.ACTIVE', EXPIRED: 'documents.status.EXPIRED' }, [], 'documents.status'),
      },
      select: 'many',
      canSelect,
      remember,
      onChange: (again) => hear(false, takingInSight(this.others, again)),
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

export const errors = 'docmanagement-MY_DOCS-list-error';

/** Those of whoever is signed in. */
export const myDocuments = (caid: string) =>
  new PersonalDocuments({
    caid,
    errors,
    read: () => ownDocuments(caid),
    hear: (isNeedsAttn, take) => onDocumentChange(isNeedsAttn ? 'NEEDS_ATTENTION' : 'MY_DOCS', take, caid),
    remember: 'documents.own',
  });
