import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { rels } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { PlanDocuments } from '../../shared/plan-records';
import type { PlanCompany } from '../../shared/records';
import { ask } from '../../shared/remote';
import { DocumentTable, documentTables } from './document-table';
import { PepCard } from './pep-card';

/** The page with the plan's documents, and the forms for its participants. */
export function DocsAndFormsApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.documents}>
      {({ company }) => <Documents company={company} />}
    </RetirementPageFrame>
  );
}

async function documentsOf(company: PlanCompany): Promise<PlanDocuments> {
  const documents = await ask.maybe<PlanDocuments>(company, rels.documents);
  return documents ?? {};
}

function Documents({ company }: { company: PlanCompany }) {
  const { load } = useController(() => loadOnce(() => documentsOf(company)));
  return (
    <QelLoad
      className="quon-layout-macro-col-one"
      load={load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {(documents) => {
        const { pepNotification } = documents;
        const filledTables = documentTables.filter((table) => documents[table]?.length);
        return (
          <>
            {pepNotification && <PepCard notification={pepNotification} />}
            {filledTables.map((table) => (
              <DocumentTable key={table} table={table} documents={documents[table]!} />
            ))}
            {filledTables.length === 0 && (
              <QelEmptyStateMessage
                className="zrt-container"
                icon="ico_document_list"
                title="retirement.docsAndForms.none"
                description="retirement.docsAndForms.noneText"
              />
            )}
          </>
        );
      }}
    </QelLoad>
  );
}
