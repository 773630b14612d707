import { DataError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { get, post } from '@vandrel/framework/rest-service';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { asAdministrator, everyone, switches } from './codes';
import type {
  Answer,
  CommonShareData,
  DocumentRecord,
  NotificationMethod,
  ShareData,
  SharedIndividual,
  SharedIndividuals,
  ShareUpdate,
  SignerChange,
  SignerChanged,
} from './records';
import { documentIn, documentsRemote, doneUntold, recordIn } from './remote';

const reminder = 'caid=:caid&filterType=:filterType&notificationToggle=:notificationToggle';

const remote = documentsRemote({
  common: get<Answer<Partial<CommonShareData>>>()('/docmgmt/api/share/common/:caid?filterType=:filterType'),
  ofDocument: get<Answer<Partial<ShareData>>>()('/docmgmt/api/share/document/:caid/:id?filterType=:filterType'),
  individuals: get<Answer<SharedIndividuals>>()('/docmgmt/api/share/individuals/:caid/:id?filterType=:filterType'),
  signers: get<Answer<SharedIndividuals>>()('/docmgmt/api/share/multiSign/:caid/:id?filterType=:filterType'),
  reassign: post<SignerChanged, SignerChange>()('/docmgmt/api/esign/reassign/:caid'),
  share: post<Answer<DocumentRecord>, ShareUpdate>()('/docmgmt/api/share/update/:caid/:id?notificationToggle=:notificationToggle'),
  remindAll: get<unknown>()(
    `/docmgmt/api/notify/:id/actionReminder?${reminder}&overrideEmail=:overrideEmail?&overrideMessageBoard=:overrideMessageBoard?&overrideMobilePush=:overrideMobilePush?&overrideSMS=:overrideSMS?`,
  ),
  remindOne: get<unknown>()(`/docmgmt/api/notify/:id/actionReminder/:weid?${reminder}&signerOrder=:signerOrder?`),
});

/** Here an answer with errors is a refusal even where none is listed. */
function onlyIn<R extends object>({ content = [], errors }: Answer<R>): R {
  if (errors || !content[0]) throw new DataError('The documents service has not said whom documents are for.', { errors });
  return recordIn(content[0]);
}

const notificationToggle = () => inject(FeatureSwitchService).isActive(switches.notifications);

/** Whom the user may share with in a company. */
export async function recipientsIn(caid: string): Promise<CommonShareData> {
  const { individuals = [], groups = {}, shareAllId } = onlyIn(await remote.common({ caid, filterType: asAdministrator }));
  return { individuals, groups, shareAllId: shareAllId || everyone };
}

/** With whom a document is shared, and how. */
export const sharingOf = async (caid: string, id: string): Promise<ShareData> => ({
  individuals: [],
  sharedGroups: [],
  notificationOverrides: [],
  onboarding: false,
  myDocumentsHide: false,
  numberOfWorkers: 0,
  ...onlyIn(await remote.ofDocument({ caid, id, filterType: asAdministrator })),
});

/** Those whom a document reaches, as far as the user may see them, and how far they are with it. */
export const readersOf = async (caid: string, id: string): Promise<readonly SharedIndividual[]> =>
  (onlyIn(await remote.individuals({ caid, id, filterType: asAdministrator })).individuals ?? []).map(recordIn);

/** The same of a document that two people sign, with who signs second. */
export const signersOf = async (caid: string, id: string): Promise<readonly SharedIndividual[]> =>
  (onlyIn(await remote.signers({ caid, id, filterType: asAdministrator })).individuals ?? []).map(recordIn);

/** From now on somebody else signs a reader's copy after them. */
export const chooseSecondSigner = async (caid: string, parentDocId: string, whichWorkerWeid: string, newWeid: string): Promise<void> =>
  void (await remote.reassign({ caid }, { parentDocId, signatureAssignment: [{ whichSignatureOrder: 2, whichWorkerWeid, newWeid }] }));

/** The document as it is now, and whether nobody could be told of it. */
export async function share(caid: string, id: string, update: ShareUpdate): Promise<{ document: DocumentRecord; isUntold: boolean }> {
  let isUntold = false;
  const { content = [] }: Answer<DocumentRecord> = await remote
    .share({ caid, id, notificationToggle: notificationToggle() }, update)
    .catch((error) => {
      const answer = doneUntold(error);
      isUntold = true;
      return answer;
    });
  if (!content[0]) throw new DataError('The documents service has not answered with the document.');
  return { document: documentIn(content[0]), isUntold };
}

/** Asking sends the message: it must never be asked again by itself. Without ways to tell people, they hear of it as they prefer. */
export async function remind(
  caid: string,
  id: string,
  { weid, signerOrder, methods = [] }: { weid?: string; signerOrder?: 1 | 2; methods?: readonly NotificationMethod[] },
): Promise<void> {
  const asked = { caid, id, filterType: asAdministrator, notificationToggle: notificationToggle() };
  if (weid !== undefined) await remote.remindOne({ ...asked, weid, signerOrder });
  else
    await remote.remindAll({
      ...asked,
      ...(methods.length > 0 && {
        overrideEmail: methods.includes('email'),
        overrideMessageBoard: methods.includes('messageBoard'),
        overrideMobilePush: methods.includes('mobilePush'),
        overrideSMS: methods.includes('sms'),
      }),
    });
}
