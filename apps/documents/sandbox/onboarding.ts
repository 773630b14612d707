import { forUser, type Routes } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import type { WorkerDocumentRecord } from '../src/data/records';
import {
  type AreaRequest,
  answer,
  canManageDocumentsOf,
  notAllowed,
  refuse,
  refuseAsDeleted,
} from './asked';
import { type KeptDocument, todayOf, workerRecordOf } from './kept-document';

/** Wraps the handlers for the documents of a new employee. */
const aboutNewcomer =
  (handle: (asked: AreaRequest, person: Person) => unknown) =>
  (asked: AreaRequest): unknown => {
    const { user, book, parameters } = asked;
    const person = book.newcomers.find(parameters['weid']);
    if (!person) return notAllowed();
    const mayOpen = user.weid === person.weid || canManageDocumentsOf(asked, person.weid);
    return mayOpen ? handle(asked, person) : notAllowed();
  };

const recordFor = (
  { world }: AreaRequest,
  document: KeptDocument,
  { weid }: Person,
): WorkerDocumentRecord => workerRecordOf(document, weid, todayOf(world));

export const onboardingRoutes: Routes<'documents'> = {
  /**
   * Returns the documents of one task. If the person has opened a document, their own copy stands
   * in its place.
   */
  'GET /docmgmt/api/people/documents/onboarding/:caid/:weid': aboutNewcomer((asked, person) => {
    const { book, world, company, parameters } = asked;
    const found = world.book('people', company).onboarding.find(parameters['taskId']);
    if (found?.person !== person || found.task.taskType !== 'ONBOARDING_DOCUMENTS')
      return refuse(404, 'There is no such task.');
    const documents = book.newcomers
      .sharedDocumentsOf(person)
      .map((document) => book.copyFor(person.weid, document) ?? document);
    return answer(documents.map((document) => recordFor(asked, document, person)));
  }),
  'GET /docmgmt/api/share/update/onboarding/:caid/:id/:weid': aboutNewcomer((asked, person) => {
    const { book, parameters } = asked;
    const id = parameters['id']!;
    const document = book.newcomers.sharedDocumentsOf(person).find((one) => one.id === id);
    if (!document)
      return book.isDeleted(id) ? refuseAsDeleted() : refuse(404, 'There is no such document.');
    const own = book.newcomers.copyOrRequestFor(document, person);
    return answer([recordFor(asked, own, person)]);
  }),

  /**
   * Signatures from before `ackDateAsOf` don't count. They belong to an earlier employment of the
   * same person.
   */
  'GET /docmgmt/api/people/documents/onboarding/peo/:caid/:weid': aboutNewcomer((asked, person) => {
    const { book, company, parameters } = asked;
    if (!company.products.includes('PEO')) return answer([]);
    const since = parameters['ackDateAsOf'] ?? '';
    const records = book.newcomers.templates.map((template) => {
      const { ackDate } = book.copyFor(person.weid, template) ?? template;
      return recordFor(
        asked,
        { ...template, ackDate: ackDate && ackDate >= since ? ackDate : undefined },
        person,
      );
    });
    return answer(records);
  }),
  'POST /docmgmt/api/people/documents/:caid/:weid/fromTemplate/:id': aboutNewcomer(
    (asked, person) => {
      const { book, company, user, parameters } = asked;
      const template = book.newcomers.templates.find(({ id }) => id === parameters['id']);
      if (!template || !company.products.includes('PEO'))
        return refuse(404, 'There is no such template.');
      if (user.weid !== person.weid) return notAllowed();
      if (book.newcomers.isLocked(template, person))
        return refuse(409, 'The contract has to be signed first.');
      const own = book.newcomers.copyOrRequestFor(template, person);
      return answer([recordFor(asked, own, person)]);
    },
  ),

  /** New employees can't be paid before their first day. */
  'GET /docmgmt/api/caWorker/:weid/payableStatus': forUser(
    ({ companies, world, user, parameters: { weid } }) => {
      const company = companies.find(({ everybody }) => everybody.some((one) => one.weid === weid));
      if (!company) return refuse(404, 'There is no such person.');
      const book = world.book('documents', company);
      if (user.weid !== weid && !canManageDocumentsOf({ company, user, world, book }, weid!))
        return notAllowed();
      const { status } = book.newcomers.find(weid)!;
      return answer([status === 'to begin' ? 'PARTIAL_WORKER' : 'PAYABLE']);
    },
  ),
};
