import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { type Choice, loadedOptionsFilter, optionsFilter } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { loadOnce } from '@vandrel/framework/load';
import { useCompany } from '@vandrel/framework/place';
import { loadRights, type Right } from '@vandrel/framework/rights';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { observer } from 'mobx-react-lite';
import { DocumentActions } from '../actions/document-actions';
import { AddButton } from '../adding/add-button';
import { categoryAnalytics, documentsAnalytics } from '../analytics';
import { actionOf } from '../data/asked-action';
import { onDocumentChange } from '../data/changes';
import { documentAdministrationRight, hasLightEdition, switches } from '../data/codes';
import { companyDocuments } from '../data/documents-service';
import { allowedExtensions } from '../data/file-types';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { useDocumentsStage } from '../stage/stage';
import { categoriesOrNone, categoryColumn, choicesOf } from './category-names';
import { CompanyDocumentStatusCell, DocumentNameCell, RowMenu, requiredActionTexts } from './cells';
import { DocumentList } from './document-list';
import { JustAdded } from './just-added';

/** The list of a company's documents, for users who manage them. */
export const CompanyDocuments = observer(function CompanyDocuments() {
  const stage = useDocumentsStage();
  const company = useCompany();
  const { load } = useController(() =>
    loadOnce(async (currentCompany) => {
      if (!currentCompany) return null;
      const { caid } = currentCompany;
      const { documents } = await loadRights(caid, { documents: documentAdministrationRight });
      return documents;
    }),
  );
  const hasLibrary = isSwitchedOn(switches.library);
  const isLight = hasLightEdition(company.getClientPlatformGroup().configurations);
  const openLibrary = () => {
    documentsAnalytics.library();
    stage.openLibrary();
  };
  const openCategories = () => {
    categoryAnalytics.open(stage.figures?.());
    const context = { userCanFullyDeleteCategories: load.value?.enableFull ?? false };
    openDrawer('vandrel.app.docmanagement.customCategoriesDrawer', context);
  };
  return (
    <>
      <QelUnifiedHeader
        titleKey="documents.company.title"
        breadcrumb={<QelBackLink />}
        actions={
          <>
            {hasLibrary && (
              <QelButton
                icon="quon-g-app-glyph-library"
                text="documents.library.open"
                onClick={openLibrary}
              />
            )}
            {load.value?.isEnabled && (
              <QelButton
                icon="quon-g-app-glyph-documents"
                text="documents.categories"
                onClick={openCategories}
              />
            )}
            {!isLight && load.value?.isEnabled && <AddButton view="COMPANY" />}
          </>
        }
      />
      <QelLoad load={load}>
        {(right) =>
          right?.visible ? (
            <Documents company={company} right={right} />
          ) : (
            <QelEmptyStateMessage
              icon="lock-locked"
              title="documents.noRight.title"
              description="documents.noRight.text"
            />
          )
        }
      </QelLoad>
    </>
  );
});

const messageArea = 'docmanagement-COMPANY-list-error';

function Documents({ company, right }: { company: ClientSelectionItem; right: Right }) {
  const documents = useController(() => companyList(company));
  const actions = useController(
    () =>
      new DocumentActions({ view: 'COMPANY', caid: company.caid }, documents, () => {
        // The pages have different rows after documents were deleted, so the list starts at page 1
        // again.
        documents.showAll();
        documents.turnTo(1);
      }),
  );
  return (
    <>
      <JustAdded list={documents} caid={company.caid} />
      <DocumentList
        list={documents}
        actions={actions}
        label="documents.company.title"
        messageArea={messageArea}
        mayChange={right.isEnabled}
        mayDelete={right.enableFull}
        empty={
          <QelEmptyStateMessage
            icon="ico_document_list"
            title="documents.company.empty"
            description="documents.company.emptyText"
          />
        }
      />
    </>
  );
}

const idsOf = (choices: readonly Choice[]) => choices.map(({ id }) => id);
/** Returns undefined for an empty list, as a filter without values isn't sent. */
const unlessEmpty = (values: readonly string[]) => (values.length > 0 ? [...values] : undefined);
const inUpperCase = (values: readonly string[]) =>
  unlessEmpty(values.map((value) => value.toUpperCase()));

/**
 * A company may have thousands of documents, so the service searches, filters and pages. It can
 * only sort by name.
 */
function companyList(company: ClientSelectionItem) {
  const isLight = hasLightEdition(company.getClientPlatformGroup().configurations);
  const loadCategories = () => categoriesOrNone(company.caid, 'COMPANY', messageArea);
  const documents = list<DocumentRecord>()({
    key: ({ id }) => id,
    async load({ caid }, { page, size, sort, search, filters }) {
      const { category, action, fileType, status, onboarding } = filters;
      const query = {
        offset: (page - 1) * size,
        limit: size,
        sortAsc: sort?.direction !== 'desc',
        search: search || undefined,
        category: unlessEmpty(idsOf(category)),
        action: inUpperCase(action),
        fileType: inUpperCase(idsOf(fileType)),
        status: inUpperCase(status),
        onboardingOnly: onboarding.length > 0 ? [true] : undefined,
      };
      const [{ rows, total }, categories] = await Promise.all([
        companyDocuments(caid, query),
        loadCategories(),
      ]);
      return { rows, total, categories };
    },
    columns: {
      baseName: {
        text: 'documents.name',
        value: nameOf,
        draw: DocumentNameCell,
        search: true,
        sort: isLight ? undefined : 'asc',
      },
      category: { text: 'documents.category' },
      asks: { text: 'documents.asks', value: actionOf, texts: requiredActionTexts, phone: false },
      status: { text: 'documents.status', draw: CompanyDocumentStatusCell },
      createdOn: { text: 'documents.addedOn', date: 'medium', phone: false },
      menu: { text: 'documents.actions', hasTools: true, draw: RowMenu },
    },
    extraColumns: ({ categories }) => ({ category: categoryColumn(categories) }),
    sortedBy: isLight ? undefined : 'baseName',
    filters: {
      category: loadedOptionsFilter(
        async () => choicesOf(await loadCategories()),
        [],
        'documents.category',
      ),
      action: optionsFilter(
        {
          ACKNOWLEDGE: requiredActionTexts.ACKNOWLEDGE,
          E_SIGNATURE: requiredActionTexts.E_SIGNATURE,
          FILLABLE_FORM: requiredActionTexts.FILLABLE_FORM,
          UPLOAD_REQUEST: requiredActionTexts.UPLOAD_REQUEST,
          NONE: 'documents.asks.nothing',
        },
        [],
        'documents.asks',
      ),
      status: optionsFilter(
        {
          ACTIVE: 'documents.status.ACTIVE',
          UPCOMING: 'documents.status.UPCOMING',
          ENDED: 'documents.status.ENDED',
        },
        [],
        'documents.status',
      ),
      fileType: loadedOptionsFilter(
        async () => allowedExtensions.map((id) => ({ id, name: id.toUpperCase() })),
        [],
        'documents.fileType',
      ),
      onboarding: optionsFilter({ ONLY: 'documents.onboarding.only' }, [], 'documents.onboarding'),
    },
    select: 'many',
    size: 25,
    sizes: [25, 50, 100],
    remember: 'documents.company',
    onChange: (again) =>
      onDocumentChange(
        'COMPANY',
        (change) => {
          documents.applyChange(change);
          // The page has to be loaded again. Otherwise the documents that move up from the next
          // page would be missing.
          again();
        },
        company.caid,
      ),
  });
  return documents;
}
