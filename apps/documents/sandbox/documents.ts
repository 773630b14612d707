import { area, forUser, type Routes, sandboxOnly } from '@vandrel/sandbox/area';
import { reshapeByDefault } from '@vandrel/sandbox/other-forms';
import { isPlainObject } from 'es-toolkit';
import {
  administratorFilterType,
  betas,
  editionConfigurationIds,
  onboardingDocuments,
  switches,
} from '../src/data/codes';
import type {
  LibraryAccess,
  PersonRecord,
  WorkerDocumentRecord,
  WorkerIdentity,
} from '../src/data/records';
import { addingRoutes } from './adding';
import {
  aboutDocument,
  answer,
  canManageDocumentsOf,
  notAllowed,
  refusal,
  refuse,
  requireDocument,
} from './asked';
import { DocumentBook } from './book';
import { mayUse } from './categories';
import { categoryRoutes } from './category-routes';
import { changingRoutes } from './changing';
import { pageOf } from './company-list';
import { contentsFor } from './contents';
import { answerWith, archive, fileOf } from './files';
import { formRoutes } from './forms';
import {
  fullNameOf,
  hasAccount,
  type KeptDocument,
  recordOf,
  todayOf,
  workerRecordOf,
} from './kept-document';
import { libraryOf } from './library';
import { onboardingRoutes } from './onboarding';
import { personDocumentRoutes } from './person-documents';
import { editionOf, mayManageLibrary, permissionsOf, rights } from './rights';
import { sharingRoutes } from './sharing';
import { isSecondSigner } from './signers';
import { signingRoutes } from './signing';

const listRoutes: Routes<'documents'> = {
  'GET /docmgmt/api/company/documents/:caid': ({ user, book, world, request }) => {
    if (!permissionsOf(user).visible) return notAllowed();
    const hidden = book.categories
      .filter((category) => !mayUse(user, category))
      .map(({ id }) => id);
    const documents = book.documents.filter(
      ({ weId, category }) => !weId && !hidden.includes(category),
    );
    const today = todayOf(world);
    const { page, total } = pageOf(
      documents.map((document) => recordOf(document, today)),
      new URL(request.url).searchParams,
    );
    return answer(page, total);
  },
  'GET /docmgmt/api/library/documents': forUser(({ world, user, companies }) => {
    if (!permissionsOf(user).visible || companies.length === 0) return notAllowed();
    return answer(libraryOf(world).map((document) => recordOf(document, todayOf(world))));
  }),
  'GET /docmgmt/api/library/documents/v2/authorizedForAdminAccess': forUser(({ user }) =>
    answer<Partial<LibraryAccess>>([sandboxOnly({ authorized: mayManageLibrary(user) })]),
  ),
  'GET /docmgmt/api/people/documents/:caid/:weid': (asked) => {
    const { book, world, user, parameters } = asked;
    const weid = parameters['weid']!;
    const isAdministrator = parameters['filterType'] === administratorFilterType;
    const maySeeList = isAdministrator ? canManageDocumentsOf(asked, weid) : weid === user.weid;
    if (!maySeeList) return notAllowed();
    const person = book.newcomers.find(weid);
    const recordForPerson = (document: KeptDocument): WorkerDocumentRecord => {
      const firstSigner = isSecondSigner(document, weid)
        ? book.newcomers.find(document.weId)
        : undefined;
      return {
        ...workerRecordOf(document, weid, todayOf(world)),
        ackRequestDate: person ? book.askedSince(document, person) : document.ackRequestDate,
        previousSignerFirstName: firstSigner?.firstName,
        previousSignerLastName: firstSigner?.lastName,
      };
    };
    const isForAdministrator = isAdministrator && weid !== user.weid;
    return answer(book.documentsFor(weid, { isForAdministrator }).map(recordForPerson));
  },
};

const identityRoutes: Routes<'documents'> = {
  'GET /docmgmt/api/quonWorker/getUserInfo/forUser/': forUser(({ user: { weid, caids } }) =>
    answer<WorkerIdentity>(weid ? [{ caid: caids[0]!, weid }] : []),
  ),
  /** Finds a person by the id that the people directory uses. */
  'GET /docmgmt/api/quonWorker/getUserInfo/forPlatformId/': forUser(
    ({ companies, user, world, parameters }) => {
      const found = companies.flatMap((company) => {
        const person = company.everybody.find(
          ({ workerId }) => workerId === parameters['platformId'],
        );
        const place = { company, user, world, book: world.book('documents', company) };
        return person && canManageDocumentsOf(place, person.weid)
          ? [{ caid: company.caid, weid: person.weid }]
          : [];
      });
      return answer<WorkerIdentity>(found);
    },
  ),
  'GET /docmgmt/api/quonWorker/:weid': forUser(
    ({ companies, user, world, parameters: { weid = '' } }) => {
      const company = companies.find(({ everybody }) => everybody.some((one) => one.weid === weid));
      const person = company?.everybody.find((one) => one.weid === weid);
      if (!person || !company) return refuse(404, 'There is no such person.');
      const isSeen =
        weid === user.weid ||
        canManageDocumentsOf(
          { company, user, world, book: world.book('documents', company) },
          weid,
        );
      if (!isSeen) return notAllowed();
      const { firstName, lastName, photoId, companyName, pay } = person;
      return answer<PersonRecord>([
        {
          firstName,
          lastName,
          photoId,
          companyName,
          companyContractor: companyName !== undefined,
          workerType: pay.type === 'contractor' ? 'CONTRACTOR' : 'EMPLOYEE',
          userId: hasAccount(person) ? `user-${weid}` : undefined,
        },
      ]);
    },
  ),
};

const contentRoutes: Routes<'documents'> = {
  'GET /docmgmt/api/common/documents/availability/:id': aboutDocument(() => undefined),
  'GET /docmgmt/api/common/documents/contents/:id': aboutDocument(async (asked, document) => {
    const contents = await contentsFor(asked, document);
    return contents
      ? answerWith(contents, fullNameOf(document))
      : refuse(404, 'It has no contents.');
  }),
  /** The selection may include links. They have no file, so the archive leaves them out. */
  'POST /docmgmt/api/common/documents/zip': async (asked) => {
    const form = await asked.request.formData();
    const part = form.get('docIds');
    const ids: string[] = JSON.parse(part instanceof Blob ? await part.text() : `${part}`);
    const selected = ids.map((id) => requireDocument(asked, id));
    const files = selected.flatMap((document) =>
      document.file ? [{ ...document, file: document.file }] : [],
    );
    if (files.length === 0) return refuse(400, 'There is nothing to pack.');
    const packed = files.map(async (document) => ({
      name: fullNameOf(document),
      content: await fileOf(document.file, document.baseName),
    }));
    return answerWith(archive(await Promise.all(packed)), 'documents.zip');
  },
};

/**
 * Returns the same answer as another version of the service would send it: ids and dates are
 * numbers, some members have other names, and flags that are false are missing.
 */
function asOtherVersion(name: string, value: any): unknown {
  if (name === 'entityKey') return Number(value) || value;
  if (/(Date|On)$/.test(name) && typeof value === 'string') return Date.parse(value);
  if (!isPlainObject(value)) return value;
  const { isRequest: request, reqTitle: requestTitle, isNeedsAttn, ...record } = value;
  return { ...record, request, requestTitle, ...(isNeedsAttn === true && { isNeedsAttn }) };
}

/** One of the sister companies. It has no documents for new employees and can't create forms. */
const withoutOnboarding = 'A10121';

const application = {
  displaySequence: 80,
  icon: 'documents',
  filters: { configurations: Object.values(editionConfigurationIds) },
} as const;

/** The sample service for the documents of a company and of its employees. */
export const documents = area('documents', {
  canAsk: (_, company) => editionOf(company) !== undefined,
  book: (company, world) => new DocumentBook(company, world),
  routes: {
    ...listRoutes,
    ...identityRoutes,
    ...contentRoutes,
    ...addingRoutes,
    ...changingRoutes,
    ...sharingRoutes,
    ...personDocumentRoutes,
    ...onboardingRoutes,
    ...signingRoutes,
    ...formRoutes,
    ...categoryRoutes,
  },
  sometimesMissing: ['fullName', 'createdBySSOGuid', 'photoId'],
  reshapeAnswer: (body, address) =>
    reshapeByDefault(body && JSON.parse(JSON.stringify(body), asOtherVersion), address),
  refuse: (reason) => refusal(422, reason),
  configurations: (company) => {
    const edition = editionOf(company);
    const hasOnboarding = edition === 'full' && company.caid !== withoutOnboarding;
    return [
      ...(edition ? [editionConfigurationIds[edition]] : []),
      ...(hasOnboarding ? [onboardingDocuments] : []),
    ];
  },
  rights,
  switches: [
    ...Object.values(switches),
    ...Object.values(betas).map(({ betaOverrideToggle }) => betaOverrideToggle),
  ],
  betaTypes: ({ caid }) => (caid === withoutOnboarding ? [betas.forms.betaOverrideFlag] : []),
  applications: [
    {
      ...application,
      id: 'COMPANY_DOCS',
      name: 'Documents',
      es: 'Documentos',
      modes: ['admin', 'applications', 'support'],
      systemAppCode: 'DOC',
      multiSelect: 'CLIENT_SEARCH',
      for: ['admin', 'supervisor', 'bookkeeper', 'staff'],
    },
    {
      ...application,
      id: 'MY_DOCS',
      name: 'My documents',
      es: 'Mis documentos',
      modes: ['employee'],
      for: ['employee', 'supervisor', 'bookkeeper', 'admin'],
    },
    {
      ...application,
      id: 'MY_DOCS_ONBOARDING',
      name: 'My documents',
      es: 'Mis documentos',
      modes: ['employee'],
      isHidden: true,
      for: ['employee', 'supervisor', 'bookkeeper', 'admin'],
    },
    {
      ...application,
      id: 'ONBOARDING',
      name: 'My first tasks',
      es: 'Mis primeras tareas',
      modes: ['employee'],
      isHidden: true,
      for: ['employee'],
    },
  ],
});
