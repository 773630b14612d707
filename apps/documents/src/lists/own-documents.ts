import { chosen, options } from '@vandrel/framework/filters';
import { type List, list } from '@vandrel/framework/list';
import type { Place } from '@vandrel/framework/place';
import { sortBy, uniq } from 'es-toolkit';
import { reaction } from 'mobx';
import { onDocumentChange } from '../data/changes';
import { ownDocuments } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { statusOf } from '../data/status';
import { categoriesFor, choicesOf, namesOf } from './category-names';
import { Name, PersonStatus, RowMenu } from './cells';

export const errors = 'docmanagement-MY_DOCS-list-error';

const key = ({ id }: DocumentRecord) => id;
const dayOf = (document: DocumentRecord) => statusOf(document).on;

/** One answer in two lists: what waits for its reader, and what is there to be found. */
export class OwnDocuments {
  private reading: Promise<DocumentRecord[]> | undefined = undefined;

  constructor(private readonly caid: string) {}

  /** What has to be done first stands first. */
  readonly attention = list<DocumentRecord>()({
    key,
    load: async () => sortBy(await this.read(true), [nameOf]),
    columns: { baseName: { text: 'documents.name', value: nameOf }, due: { text: 'documents.status', value: dayOf, sort: 'asc' } },
    sorted: 'due',
    onChange: () => onDocumentChange('NEEDS_ATTENTION', (change) => this.attention.take(change)),
  });

  readonly others: List<DocumentRecord, any> = list<DocumentRecord>()({
    key,
    load: async () => {
      const [rows, categories] = await Promise.all([this.read(false), categoriesFor(this.caid, 'ALL', errors)]);
      return { rows, categories };
    },
    columns: {
      baseName: { text: 'documents.name', value: nameOf, draw: Name, search: true, sort: 'asc' },
      category: { text: 'documents.category', sort: 'asc' },
      standing: { text: 'documents.status', value: dayOf, draw: PersonStatus, sort: 'desc' },
      menu: { text: 'documents.actions', draw: RowMenu },
      status: { text: 'documents.status', hidden: true },
      fileExtension: { text: 'documents.fileType', hidden: true },
    },
    layout: ({ categories }) => ({ category: { text: 'documents.category', texts: namesOf(categories), sort: 'asc' } }),
    sorted: 'baseName',
    filters: {
      category: chosen(async () => choicesOf(await categoriesFor(this.caid, 'ALL', errors)), [], 'documents.category'),
      fileExtension: chosen(async () => this.fileTypes(), [], 'documents.fileType'),
      status: options({ ACTIVE: 'documents.status.ACTIVE', EXPIRED: 'documents.status.EXPIRED' }, [], 'documents.status'),
    },
    select: 'many',
    remember: 'documents.own',
    onChange: () => onDocumentChange('MY_DOCS', (change) => this.others.take(change)),
  });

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
    this.reading ??= ownDocuments(this.caid).finally(() => {
      this.reading = undefined;
    });
    return (await this.reading).filter((document) => document.isNeedsAttn === isNeedsAttn);
  }

  private fileTypes() {
    const known = this.others.rows.flatMap(({ fileExtension }) => fileExtension ?? []);
    return uniq(known).map((id) => ({ id, name: id.toUpperCase() }));
  }
}
