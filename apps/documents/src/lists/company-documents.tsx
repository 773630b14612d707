import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { chosen, options } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelTrail } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { loadOnce } from '@vandrel/framework/load';
import { useCompany } from '@vandrel/framework/place';
import { type Right, rightsOf } from '@vandrel/framework/rights';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { observer } from 'mobx-react-lite';
import { DocumentActions } from '../actions/document-actions';
import { AddButton } from '../adding/add-button';
import { categoryReports, documentsAnalytics } from '../analytics';
import { actionOf } from '../data/asked-action';
import { onDocumentChange } from '../data/changes';
import { documentAdministration, hasLightEdition, switches } from '../data/codes';
import { companyDocuments } from '../data/documents-service';
import { allowedExtensions } from '../data/file-types';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { useStage } from '../stage/stage';
import { categoriesFor, categoryColumn, choicesOf } from './category-names';
import { askedFor, CompanyStatus, Name, RowMenu } from './cells';
import { DocumentList } from './document-list';
import { JustAdded } from './just-added';

/** The documents that a company has for its people. */
export const CompanyDocuments = observer(function CompanyDocuments() {
  const stage = useStage();
  const company = useCompany();
  const { load } = useController(() =>
    loadOnce(async (at) => (at ? (await rightsOf(at.caid, { documents: documentAdministration })).documents : null)),
  );
  const hasLibrary = isSwitchedOn(switches.library);
  const { configurations: sold } = company.getClientPlatformGroup();
  const isLight = hasLightEdition(sold);
  const openLibrary = () => {
    documentsAnalytics.library();
    stage.openLibrary();
  };
  const openCategories = () => {
    categoryReports.open(stage.figures?.());
    const context = { userCanFullyDeleteCategories: load.value?.enableFull ?? false };
    openDrawer('vandrel.app.docmanagement.customCategoriesDrawer', context);
  };
  return (
    <>
      <QelUnifiedHeader
        titleKey="documents.company.title"
        breadcrumb={<QelTrail />}
        actions={
          <>
            {hasLibrary && <QelButton icon="quon-g-app-glyph-library" text="documents.library.open" onClick={openLibrary} />}
            {load.value?.isEnabled && <QelButton icon="quon-g-app-glyph-documents" text="documents.categories" onClick={openCategories} />}
            {!isLight && load.value?.isEnabled && <AddButton view="COMPANY" />}
          </>
        }
      />
      <QelLoad load={load}>
        {(right) =>
          right?.visible ? (
            <Documents company={company} right={right} />
          ) : (
            <QelEmptyStateMessage icon="lock-locked" title="documents.noRight.title" description="documents.noRight.text" />
          )
        }
      </QelLoad>
    </>
  );
});

const errors = 'docmanagement-COMPANY-list-error';

function Documents({ company, right }: { company: ClientSelectionItem; right: Right }) {
  const documents = useController(() => companyList(company));
  const actions = useController(
    () =>
      new DocumentActions({ view: 'COMPANY', caid: company.caid }, documents, () => {
        // The pages are others now: nobody should look for the rest in the middle of them.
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
        errors={errors}
        mayChange={right.isEnabled}
        mayDelete={right.enableFull}
        empty={<QelEmptyStateMessage icon="ico_document_list" title="documents.company.empty" description="documents.company.emptyText" />}
      />
    </>
  );
}

const capitals = (values: readonly string[]) => (values.length > 0 ? values.map((value) => value.toUpperCase()) : undefined);

/** There may be thousands: the service searches, filters, and turns the pages. It sorts by name only. */
function companyList(company: ClientSelectionItem) {
  const { configurations: sold } = company.getClientPlatformGroup();
  const isLight = hasLightEdition(sold);
  const categories = () => categoriesFor(company.caid, 'COMPANY', errors);
  const documents = list<DocumentRecord>()({
    key: ({ id }) => id,
    async load({ caid }, { page, size, sort, search, filters }) {
      const { category, action, fileType, status, onboarding } = filters;
      const query = {
        offset: (page - 1) * size,
        limit: size,
        sortAsc: sort?.direction !== 'desc',
        search: search || undefined,
        category: category.length > 0 ? category.map(({ id }) => id) : undefined,
        action: capitals(action),
        fileType: capitals(fileType.map(({ id }) => id)),
        status: capitals(status),
        onboardingOnly: onboarding.length > 0 ? [true] : undefined,
      };
      const [found, named] = await Promise.all([companyDocuments(caid, query), categories()]);
      return { ...found, named };
    },
    columns: {
      baseName: { text: 'documents.name', value: nameOf, draw: Name, search: true, sort: isLight ? undefined : 'asc' },
      category: { text: 'documents.category' },
      asks: { text: 'documents.asks', value: actionOf, texts: askedFor, phone: false },
      status: { text: 'documents.status', draw: CompanyStatus },
      createdOn: { text: 'documents.addedOn', date: 'medium', phone: false },
      menu: { text: 'documents.actions', hasTools: true, draw: RowMenu },
    },
    layout: ({ named }) => ({ category: categoryColumn(named) }),
    sorted: isLight ? undefined : 'baseName',
    filters: {
      category: chosen(async () => choicesOf(await categories()), [], 'documents.category'),
      action: options(
        {
          ACKNOWLEDGE: askedFor.ACKNOWLEDGE,
          E_SIGNATURE: askedFor.E_SIGNATURE,
          FILLABLE_FORM: askedFor.FILLABLE_FORM,
          UPLOAD_REQUEST: askedFor.UPLOAD_REQUEST,
          NONE: 'documents.asks.nothing',
        },
        [],
        'documents.asks',
      ),
      status: options(
        { ACTIVE: 'documents.status.ACTIVE', UPCOMING: 'documents.status.UPCOMING', ENDED: 'documents.status.ENDED' },
        [],
        'documents.status',
      ),
      fileType: chosen(async () => allowedExtensions.map((id) => ({ id, name: id.toUpperCase() })), [], 'documents.fileType'),
      onboarding: options({ ONLY: 'documents.onboarding.only' }, [], 'documents.onboarding'),
    },
    select: 'many',
    size: 25,
    sizes: [25, 50, 100],
    remember: 'documents.company',
    onChange: (again) =>
      onDocumentChange(
        'COMPANY',
        (change) => {
          documents.take(change);
          // On the next page there would be as many missing as have gone from this one.
          again();
        },
        company.caid,
      ),
  });
  return documents;
}
