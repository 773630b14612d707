import './documents.css';
import { useController } from '@vandrel/framework/controller';
import { optionsFilter } from '@vandrel/framework/filters';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import type { PlanDocument, PlanDocuments } from '../../shared/plan-records';
import type { Key } from '../texts/en';
import { KindFilter } from './kind-filter';
import { ViewAction } from './view-action';

export const documentTables = [
  'documents',
  'forms',
] as const satisfies readonly (keyof PlanDocuments)[];
export type DocumentTableName = (typeof documentTables)[number];

const kinds = {
  ANNUAL_NOTICE: 'retirement.docsAndForms.docsTable.filterButton.annualNotice',
  ONBOARDING: 'retirement.docsAndForms.docsTable.filterButton.onboarding',
} as const satisfies Record<string, Key>;

const documentList = (table: DocumentTableName, documents: readonly PlanDocument[]) =>
  list<PlanDocument>()({
    key: ({ key }) => key,
    load: async () => documents,
    columns: {
      name: { text: 'retirement.docsAndForms.name', sort: 'asc' },
      kind: { text: 'retirement.docsAndForms.kind', hidden: documents.every(({ kind }) => !kind) },
      date: { text: 'retirement.docsAndForms.date', sort: 'desc', date: 'medium' },
      view: {
        text: 'retirement.docsAndForms.action',
        align: 'end',
        draw: ({ row }) => <ViewAction table={table} document={row} />,
      },
    },
    filters: { kind: optionsFilter(kinds) },
  });

interface DocumentTableProps {
  table: DocumentTableName;
  documents: readonly PlanDocument[];
}

export function DocumentTable({ table, documents }: DocumentTableProps) {
  const text = useText<Key>();
  const rows = useController(() => documentList(table, documents));
  const usedKinds = Object.entries(kinds).filter(([kind]) =>
    documents.some((document) => document.kind === kind),
  );
  const hasSeveralKinds = documents.some(({ kind }) => kind !== documents[0]!.kind);
  return (
    <div className="retirement-documents">
      <header>
        <h2>{text(`retirement.docsAndForms.${table}`)}</h2>
        {hasSeveralKinds && <KindFilter table={table} filters={rows.filters} kinds={usedKinds} />}
      </header>
      <QelList list={rows} label={`retirement.docsAndForms.${table}` satisfies Key} tools={[]} />
    </div>
  );
}
