import { done, optionalRecord, record, rows } from '@vandrel/framework/answers';
import { get, post } from '@vandrel/framework/rest-service';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { difference } from 'es-toolkit';
import { administratorFilterType, defaultShareAllId, switches } from './codes';
import type {
  CommonShareData,
  DocumentRecord,
  NotificationMethod,
  ShareData,
  SharedIndividual,
  SharedIndividualsRecord,
  ShareUpdate,
  SignerChange,
} from './records';
import {
  answerIfOnlyNotificationFailed,
  documentsRemote,
  documentsServiceAddress,
  normalizedDocument,
  requireNoErrors,
} from './remote';

const reminder = 'caid=:caid&filterType=:filterType&notificationToggle=:notificationToggle';

const calls = {
  common: record(
    requireNoErrors(
      get<Partial<CommonShareData>>()('/docmgmt/api/share/common/:caid?filterType=:filterType'),
    ),
  ),
  ofDocument: record(
    requireNoErrors(
      get<Partial<ShareData>>()('/docmgmt/api/share/document/:caid/:id?filterType=:filterType'),
    ),
  ),
  individuals: rows(
    requireNoErrors(
      get<ReadersAnswer>()('/docmgmt/api/share/individuals/:caid/:id?filterType=:filterType'),
    ),
  ),
  signers: rows(
    requireNoErrors(
      get<ReadersAnswer>()('/docmgmt/api/share/multiSign/:caid/:id?filterType=:filterType'),
    ),
  ),
  reassign: done(post<unknown, SignerChange>()('/docmgmt/api/esign/reassign/:caid')),
  share: optionalRecord(
    post<DocumentRecord, ShareUpdate>()(
      '/docmgmt/api/share/update/:caid/:id?notificationToggle=:notificationToggle',
    ),
  ),
  remindAll: done(
    get()(
      `/docmgmt/api/notify/:id/actionReminder?${reminder}&overrideEmail=:overrideEmail?&overrideMessageBoard=:overrideMessageBoard?&overrideMobilePush=:overrideMobilePush?&overrideSMS=:overrideSMS?`,
    ),
  ),
  remindOne: done(
    get()(`/docmgmt/api/notify/:id/actionReminder/:weid?${reminder}&signerOrder=:signerOrder?`),
  ),
};
const remote = documentsRemote(calls, documentsServiceAddress, {
  individuals: (answers: readonly ReadersAnswer[] = []) => ({
    dimension93: peopleIn(answers).length,
  }),
  // Dimension 35 is the number of changed people, 98 the number of changed groups.
  share: (_, { workersAdded, workersRemoved, groupsAdded, groupsRemoved }: ShareUpdate) => ({
    dimension35: workersAdded.length + workersRemoved.length,
    dimension98: groupsAdded.length + groupsRemoved.length,
  }),
});

/** The service sends the people either as a list, or in the member `individuals` of one record. */
type ReadersAnswer = SharedIndividualsRecord & Partial<SharedIndividual>;
const peopleIn = (answers: readonly ReadersAnswer[]): SharedIndividual[] =>
  answers.flatMap(({ individuals, weid, ...person }) => {
    if (individuals) return individuals;
    return weid ? { ...person, weid } : [];
  });

const notificationToggle = () => isSwitchedOn(switches.notifications);

/** Returns the people and groups with whom the user can share documents. */
export async function loadRecipients(caid: string): Promise<CommonShareData> {
  const {
    individuals = [],
    groups = {},
    shareAllId,
  } = await remote.common({ caid, filterType: administratorFilterType });
  return { individuals, groups, shareAllId: shareAllId || defaultShareAllId };
}

export const loadSharing = async (caid: string, id: string): Promise<ShareData> => ({
  individuals: [],
  sharedGroups: [],
  notificationOverrides: [],
  onboarding: false,
  myDocumentsHide: false,
  numberOfWorkers: 0,
  ...(await remote.ofDocument({ caid, id, filterType: administratorFilterType })),
});

/** Returns the readers of a document whom the user may see, with their progress. */
export const readersOf = async (caid: string, id: string): Promise<readonly SharedIndividual[]> =>
  peopleIn(await remote.individuals({ caid, id, filterType: administratorFilterType }));

/** Returns the readers of a document that two people sign, with their second signers. */
export const loadSigners = async (caid: string, id: string): Promise<readonly SharedIndividual[]> =>
  peopleIn(await remote.signers({ caid, id, filterType: administratorFilterType }));

export const chooseSecondSigner = async (
  caid: string,
  parentDocId: string,
  whichWorkerWeid: string,
  newWeid: string,
): Promise<void> => {
  const assignment = { whichSignatureOrder: 2, whichWorkerWeid, newWeid } as const;
  await remote.reassign({ caid }, { parentDocId, signatureAssignment: [assignment] });
};

/** Returns the document with the sent changes, for responses that don't contain it. */
const sharedAs = (document: DocumentRecord, update: ShareUpdate): DocumentRecord => {
  const { groupsAdded, groupsRemoved, workersAdded, workersRemoved, ...settings } = update;
  const { sharedGroups = [], sharedWorkers = [] } = document;
  return {
    ...document,
    ...settings,
    sharedGroups: [...difference(sharedGroups, groupsRemoved), ...groupsAdded],
    sharedWorkers: [...difference(sharedWorkers, workersRemoved), ...workersAdded],
  };
};

/** Returns the changed document. `isNobodyNotified` is true if nobody could be notified. */
export async function share(
  caid: string,
  document: DocumentRecord,
  update: ShareUpdate,
): Promise<{ document: DocumentRecord; isNobodyNotified: boolean }> {
  try {
    const shared = await remote.share(
      { caid, id: document.id, notificationToggle: notificationToggle() },
      update,
    );
    return {
      document: shared ? normalizedDocument(shared) : sharedAs(document, update),
      isNobodyNotified: false,
    };
  } catch (error) {
    const { content } = answerIfOnlyNotificationFailed(error);
    return { document: normalizedDocument(content[0]), isNobodyNotified: true };
  }
}

/**
 * Sends a reminder. This call must never be repeated automatically, as each call sends a message.
 * Without `methods`, the preferences of each reader apply.
 */
export async function remind(
  caid: string,
  id: string,
  {
    weid,
    signerOrder,
    methods = [],
  }: { weid?: string; signerOrder?: 1 | 2; methods?: readonly NotificationMethod[] },
): Promise<void> {
  const params = {
    caid,
    id,
    filterType: administratorFilterType,
    notificationToggle: notificationToggle(),
  };
  if (weid !== undefined) {
    await remote.remindOne({ ...params, weid, signerOrder });
    return;
  }
  const overrides = methods.length > 0 && {
    overrideEmail: methods.includes('email'),
    overrideMessageBoard: methods.includes('messageBoard'),
    overrideMobilePush: methods.includes('mobilePush'),
    overrideSMS: methods.includes('sms'),
  };
  await remote.remindAll({ ...params, ...overrides });
}
