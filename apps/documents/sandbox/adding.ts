import { forUser, type Routes } from '@vandrel/sandbox/area';
import { categoryGoneText, defaultShareAllId as everyoneAnywhere } from '../src/data/codes';
import type { DocumentType, NewDocument, NewForm, StoredForCompanies } from '../src/data/records';
import { answer, notAllowed, type RequestContext, refuse, sentPartsOf } from './asked';
import { isOffered, standardCategories } from './categories';
import { checkForm, contentsIn } from './forms';
import { everyoneGroupId } from './groups';
import { isActionRequired, type KeptDocument, recordOf, todayOf } from './kept-document';
import { libraryOf } from './library';
import { mayManageLibrary, permissionsOf } from './rights';
import {
  answerAbout,
  answerStored,
  type Contents,
  checkCategory,
  checkFile,
  checkSharing,
  contentsOf,
  notifyReaders,
  pickNonNull,
  storeFor,
  storeOnce,
} from './storing';

/** One of the sister companies, which refuses all new documents. */
const refusingCaid = 'A10131';

const settings = [
  'startDate',
  'endDate',
  'webLink',
  'eSign',
  'acknowledge',
  'ackMessage',
  'ackDaysUntilDue',
  'onboarding',
  'myDocumentsHide',
  'notificationOverrides',
] as const satisfies (keyof NewDocument)[];

/** Adds a document to a company. An upload that comes a second time isn't stored again. */
const add = (
  place: RequestContext,
  metadata: NewDocument,
  contents: Contents & Partial<KeptDocument>,
  mustNotify: boolean,
): KeptDocument[] =>
  storeFor(place, metadata.uploadId, () => {
    const { user, company, book, world } = place;
    const { category, sharedGroups = [], sharedWorkers = [], startDate } = metadata;
    if (company.caid === refusingCaid) return refuse(403, 'The company takes no documents.');
    const { docId }: Partial<NewForm> = metadata;
    checkCategory(place, 'COMPANY', category);
    checkSharing(place, sharedGroups, sharedWorkers);
    checkForm(place, contents, docId ? book.find(docId) : undefined);
    const now = world.now().toISOString();
    const document = book.add({
      ...pickNonNull(metadata, ...settings),
      ...contents,
      type: 'COMPANY',
      category,
      sharedGroups: sharedGroups.includes(everyoneGroupId) ? [everyoneGroupId] : sharedGroups,
      sharedWorkers,
      createdOn: now,
      createdBySSOGuid: user.guid,
      ...(isActionRequired(metadata) && {
        ackRequestDate: startDate && startDate > now ? startDate : now,
      }),
    });
    if (mustNotify) notifyReaders(place, document, book.readersOf(document));
    return [document];
  });

/**
 * Refuses a category that is not a standard one. A document for the library or for several
 * companies cannot be filed in the categories of a single company.
 */
function checkStandard(type: DocumentType, id: string): void {
  if (!standardCategories.some((one) => one.id === id && isOffered(one, type)))
    refuse(400, `${categoryGoneText}.`);
}
/**
 * Returns an empty list if a company refuses the document, so that the other companies still get
 * it.
 */
function unlessRefused(store: () => KeptDocument[]): KeptDocument[] {
  try {
    return store();
  } catch (refused) {
    if (refused instanceof Response) return [];
    throw refused;
  }
}

export const addingRoutes: Routes<'documents'> = {
  'POST /docmgmt/api/company/documents/contents/:caid': async (asked) => {
    const { metadata, file, mustNotify } = await sentPartsOf<NewDocument>(asked);
    if (!permissionsOf(asked.user).enabled) return notAllowed();
    if (!file && !metadata.webLink) return refuse(400, 'There is nothing to store.');
    if (file) checkFile(file, { isToBeSigned: metadata.eSign });
    const contents = await contentsIn(metadata, file);
    return answerStored(add(asked, metadata, contents, mustNotify), asked.world);
  },

  'POST /docmgmt/api/companies/documents/contents': forUser(async (asked) => {
    const { world, user, companies } = asked;
    const { metadata, file, mustNotify } = await sentPartsOf<NewDocument>(asked);
    const { caIds = [], category, eSign, sharedGroups } = metadata;
    const chosenCompanies = companies.filter(({ caid }) => caIds.includes(caid));
    if (
      !permissionsOf(user).enabled ||
      chosenCompanies.length === 0 ||
      chosenCompanies.length < caIds.length
    )
      return notAllowed();
    checkStandard('COMPANY', category);
    if (file) checkFile(file, { isToBeSigned: eSign });
    const contents = await contentsIn(metadata, file);
    // For several companies, the page sends one general id for "everyone" instead of the id of a
    // company's group.
    const groups = sharedGroups?.map((id) => (id === everyoneAnywhere ? everyoneGroupId : id));
    const storedByCompany = chosenCompanies.map((company) => {
      const place = { world, user, company, book: world.book('documents', company) };
      const documents = unlessRefused(() =>
        add(place, { ...metadata, sharedGroups: groups }, contents, mustNotify),
      );
      return { caId: company.caid, documents };
    });
    const { docId, isUpdate }: Partial<NewForm> = metadata;
    for (const { caId, documents } of storedByCompany) {
      const book = world.book('documents', companies.find(({ caid }) => caid === caId)!);
      const former = isUpdate && documents.length > 0 ? book.find(docId!) : undefined;
      if (former && book.copiesOf(former).size === 0) book.delete(former.id);
    }
    const failed = storedByCompany
      .filter(({ documents }) => documents.length === 0)
      .map(({ caId }) => caId);
    const records = storedByCompany.flatMap(({ caId, documents }) =>
      documents.map((one) => ({ ...recordOf(one, todayOf(world)), caId })),
    );
    const body: StoredForCompanies = { ...answer(records), ...(failed.length > 0 && { failed }) };
    const allDocuments = storedByCompany.flatMap(({ documents }) => documents);
    return answerAbout(allDocuments, body);
  }),

  'POST /docmgmt/api/library/documents/contents': forUser(async (asked) => {
    const { world, user } = asked;
    const { metadata, file } = await sentPartsOf<NewDocument>(asked);
    if (!mayManageLibrary(user)) return notAllowed();
    if (!file && !metadata.webLink) return refuse(400, 'There is nothing to store.');
    checkStandard('LIBRARY', metadata.category);
    if (file) checkFile(file, { isToBeSigned: metadata.eSign });
    const contents = await contentsOf(file, metadata.name);
    const library = libraryOf(world);
    const place = {
      world,
      owner: 'library',
      find: (id: string) => library.find((one) => one.id === id),
    };
    const storedDocuments = storeOnce(place, metadata.uploadId, () => {
      const addedDocument: KeptDocument = {
        ...pickNonNull(metadata, ...settings),
        ...contents,
        id: `library-${metadata.uploadId ?? library.length + 1}`,
        type: 'LIBRARY',
        category: metadata.category,
        createdOn: world.now().toISOString(),
        createdBySSOGuid: user.guid,
        sharedWorkers: [],
      };
      library.push(addedDocument);
      return [addedDocument];
    });
    return answerStored(storedDocuments, world);
  }),
};
