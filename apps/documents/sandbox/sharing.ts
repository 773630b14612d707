import { type Routes, sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { compact, difference, union, uniq } from 'es-toolkit';
import type {
  CommonShareData,
  CompanyIndividual,
  ListAnswer,
  NotificationMethod,
  ShareData,
  SharedIndividual,
  SharedIndividualsRecord,
  ShareUpdate,
} from '../src/data/records';
import {
  type AreaRequest,
  aboutDocument,
  answer,
  notAllowed,
  peopleVisibleTo,
  recordFor,
  refuse,
} from './asked';
import { everyoneGroupId } from './groups';
import { isActionRequired, isDone, type KeptDocument } from './kept-document';
import { permissionsOf } from './rights';
import { hasSigned, needsTwo, secondSignerWeidOf, signersFor } from './signers';
import { answerStored, checkSharing, notifyReaders } from './storing';

const lengthOfDay = 86_400_000;

const individual = ({ weid, firstName, lastName, employeeNumber }: Person): CompanyIndividual => ({
  weid,
  name: { familyName: lastName, givenName: firstName },
  employeeId: employeeNumber || undefined,
});

/**
 * Wraps the handlers for a company document. They are only called if the user has the given
 * permission.
 */
const aboutShared = (
  may: 'visible' | 'enabled',
  handle: (asked: AreaRequest, document: KeptDocument) => unknown,
) =>
  aboutDocument((asked, document) =>
    permissionsOf(asked.user)[may] && document.type === 'COMPANY'
      ? handle(asked, document)
      : notAllowed(),
  );

/** Returns a person who has to act on a document, and when they were last reminded of it. */
function personWith(
  { book }: AreaRequest,
  document: KeptDocument,
  person: Person,
): SharedIndividual {
  const { weid, firstName, lastName, employeeNumber, photoId } = person;
  const remindedOn = book.remindedOn(document, person);
  return {
    weid,
    photoId,
    familyName: lastName,
    givenName: firstName,
    employeeId: employeeNumber || undefined,
    ...(remindedOn && sandboxOnly({ remindedOn })),
  };
}

function progressOf(
  asked: AreaRequest,
  document: KeptDocument,
  person: Person,
  copy: KeptDocument | undefined,
): SharedIndividual {
  const { companyDocumentRequest, ackDaysUntilDue } = document;
  const ackRequestDate = asked.book.askedSince(document, person);
  const dueTime =
    ackRequestDate && ackDaysUntilDue
      ? Date.parse(ackRequestDate) + ackDaysUntilDue * lengthOfDay
      : undefined;
  return {
    ...personWith(asked, document, person),
    ...(companyDocumentRequest && {
      isReqPending: !copy || !isDone(copy),
      docModifiedDate: copy && isDone(copy) ? copy.updatedOn : undefined,
    }),
    ...(dueTime !== undefined && { ackDueDate: new Date(dueTime).toISOString() }),
    ackDate: copy?.ackDate,
    ...(needsTwo(document) && {
      additionalSigners: secondSignersOf(asked, document, person, copy),
    }),
  };
}

/** Returns the second signer of a reader's copy, or an empty list if nobody is assigned. */
function secondSignersOf(
  asked: AreaRequest,
  document: KeptDocument,
  person: Person,
  copy: KeptDocument | undefined,
): SharedIndividual[] {
  const ackSigners = copy ? copy.ackSigners : signersFor(asked, document, person);
  const signer = asked.book.newcomers.find(secondSignerWeidOf({ ackSigners }));
  const signed = copy?.signatureRecords?.find(({ signerOrder }) => signerOrder === 2);
  return signer
    ? [{ ...personWith(asked, document, signer), ackDate: signed?.signatureConfirmedDateTime }]
    : [];
}

const methodParameters = {
  overrideEmail: 'email',
  overrideMessageBoard: 'messageBoard',
  overrideMobilePush: 'mobilePush',
  overrideSMS: 'sms',
} as const;

/**
 * Reminds readers and second signers who still have to act: all of them, or one. Only readers whom
 * the user has access to are reminded.
 */
function remind(asked: AreaRequest, document: KeptDocument): unknown {
  const { book, world, parameters } = asked;
  const { weid, signerOrder } = parameters;
  if (!isActionRequired(document)) return refuse(400, 'The document asks for nothing.');
  const copies = book.copiesOf(document);
  const readers = peopleVisibleTo(asked, book.readersOf(document)).filter((person) => {
    const copy = copies.get(person.weid);
    return !(copy && isDone(copy));
  });
  const halfSigned = [...copies.values()].filter(
    (copy) => hasSigned(copy, 1) && !hasSigned(copy, 2),
  );
  const secondSigners = halfSigned.map((copy) => book.newcomers.find(secondSignerWeidOf(copy)));
  const signers = uniq(compact(secondSigners));
  const inRole = signerOrder === '2' ? signers : readers;
  const recipients = weid
    ? inRole.filter((person) => person.weid === weid)
    : union(readers, signers);
  const methods = Object.entries(methodParameters).map(
    ([name, method]): NotificationMethod | false => parameters[name] === 'true' && method,
  );
  book.remind(document, recipients, `Please remember: ${document.baseName}`, compact(methods));
  return answer([recordFor(world, document)]);
}

function readersWith(
  asked: AreaRequest,
  document: KeptDocument,
): ListAnswer<SharedIndividualsRecord> {
  const copies = asked.book.copiesOf(document);
  const readers = peopleVisibleTo(asked, asked.book.readersOf(document));
  return answer([
    {
      individuals: readers.map((person) =>
        progressOf(asked, document, person, copies.get(person.weid)),
      ),
    },
  ]);
}

export const sharingRoutes: Routes<'documents'> = {
  'GET /docmgmt/api/share/common/:caid': (asked) => {
    const { user, book } = asked;
    if (!permissionsOf(user).visible) return notAllowed();
    const individuals = peopleVisibleTo(asked, book.people).map(individual);
    return answer<CommonShareData>([
      { individuals, groups: book.groups.offered, shareAllId: everyoneGroupId },
    ]);
  },

  'GET /docmgmt/api/share/document/:caid/:id': aboutShared('visible', (asked, document) => {
    const {
      sharedWorkers,
      sharedGroups,
      onboarding,
      myDocumentsHide,
      ackDaysUntilDue,
      notificationOverrides,
    } = document;
    // This includes people who can't be chosen yet, or no longer.
    const chosen = compact(sharedWorkers.map(asked.book.newcomers.find));
    return answer<Partial<ShareData>>([
      {
        individuals: peopleVisibleTo(asked, chosen).map(individual),
        sharedGroups,
        onboarding,
        myDocumentsHide,
        ackDaysUntilDue,
        notificationOverrides,
        numberOfWorkers: asked.book.readersOf(document).length,
      },
    ]);
  }),

  'GET /docmgmt/api/share/individuals/:caid/:id': aboutShared('visible', readersWith),
  'GET /docmgmt/api/share/multiSign/:caid/:id': aboutShared('visible', readersWith),

  'POST /docmgmt/api/share/update/:caid/:id': aboutShared('enabled', (asked, document) => {
    const { book, world, user, parameters } = asked;
    const { groupsAdded, groupsRemoved, workersAdded, workersRemoved, ...settings } =
      asked.body as ShareUpdate;
    checkSharing(asked, groupsAdded, [...workersAdded, ...workersRemoved]);
    // A supervisor can't remove a group, as it may contain people outside her own unit.
    if (user.kind === 'supervisor' && groupsRemoved.length > 0) return notAllowed();
    const readersBefore = book.readersOf(document);
    const groups = union(difference(document.sharedGroups ?? [], groupsRemoved), groupsAdded);
    const {
      ackDaysUntilDue = document.ackDaysUntilDue,
      onboarding,
      myDocumentsHide,
      notificationOverrides,
    } = settings;
    const now = world.now().toISOString();
    Object.assign(document, {
      sharedGroups: groups.includes(everyoneGroupId) ? [everyoneGroupId] : groups,
      sharedWorkers: union(difference(document.sharedWorkers, workersRemoved), workersAdded),
      ackDaysUntilDue: ackDaysUntilDue || undefined,
      ...(onboarding !== undefined && { onboarding }),
      ...(myDocumentsHide !== undefined && { myDocumentsHide }),
      ...(notificationOverrides && { notificationOverrides }),
      // The document had no readers before, so the time for them to act starts now.
      ...(isActionRequired(document) && readersBefore.length === 0 && { ackRequestDate: now }),
      updatedOn: now,
    } satisfies Partial<KeptDocument>);
    const addedReaders = difference(book.readersOf(document), readersBefore);
    book.recordLateReaders(document, addedReaders);
    if (parameters['notificationToggle'] === 'true') notifyReaders(asked, document, addedReaders);
    return answerStored([document], world);
  }),

  'GET /docmgmt/api/notify/:id/actionReminder': aboutShared('enabled', remind),
  'GET /docmgmt/api/notify/:id/actionReminder/:weid': aboutShared('enabled', remind),
};
