import { type Day, today } from '@vandrel/core/day';
import type { RestOperationError } from '@vandrel/framework/errors';
import { get, patch, post } from '@vandrel/framework/rest-service';
import type { FormConfirmation, FormLanguage, FormToGenerate, GeneratedForm, TemplateType } from '@vandrel/people/forms';
import type { Answer, AppliedSignature, SignatureImage } from '../data/records';
import { asPdf, documentsRemote } from '../data/remote';
import { firstOf, unrefused } from './documents';
import type { Signable } from './signature-service';

const entry = 'tovlik.people.remote.url';
const ofPerson = '/party-rem/companies/:caid/workers/:weid';
const taxesOfPerson = '/partytax-rem/companies/:caid/workers/:weid';

/** The people service keeps tax forms apart from all others, in addresses that are spelt another way. */
const services = {
  DD: documentsRemote(
    {
      generate: post<Answer<GeneratedForm>, FormToGenerate>()(`${ofPerson}/generateDocument`),
      contents: get<Blob>()(`${ofPerson}/documents/:documentId`, { responseType: 'blob' }),
      sign: post<Answer<AppliedSignature>, SignatureImage>()(`${ofPerson}/documents/:documentId/signDocument`),
      confirm: patch<Answer<GeneratedForm>, FormConfirmation>()(`${ofPerson}/documents/:documentId/confirmSignature/:claimTicket`),
    },
    entry,
  ),
  W4: documentsRemote(
    {
      generate: post<Answer<GeneratedForm>, FormToGenerate>()(`${taxesOfPerson}/generate-document`),
      contents: get<Blob>()(`${taxesOfPerson}/documents/:documentId`, { responseType: 'blob' }),
      sign: post<Answer<AppliedSignature>, SignatureImage>()(`${taxesOfPerson}/documents/:documentId/sign-document`),
      confirm: patch<Answer<GeneratedForm>, FormConfirmation>()(`${taxesOfPerson}/documents/:documentId/confirm-signature/:claimTicket`),
    },
    entry,
  ),
};

/** Whose form it is, and for what. */
export interface FormKey {
  caid: string;
  weid: string;
  currentTemplateType: TemplateType;
}

/** Out of what is known of them, from a day on. One that they have signed for that day comes back. */
export async function generateForm(
  { caid, weid, currentTemplateType: templateType }: FormKey,
  templateLanguage: FormLanguage,
  templateStartDate: Day = today(),
): Promise<GeneratedForm> {
  const wanted: FormToGenerate = { templateType, templateLanguage, allowMerge: true, templateStartDate };
  return firstOf(await services[templateType].generate({ caid, weid }, wanted));
}

export const formContents = ({ caid, weid, currentTemplateType }: FormKey, { docId: documentId }: GeneratedForm): Promise<Blob> =>
  services[currentTemplateType].contents({ caid, weid, documentId }).then(asPdf);

export function formToSign({ caid, weid, currentTemplateType }: FormKey, { docId: documentId }: GeneratedForm): Signable {
  const service = services[currentTemplateType];
  return {
    caid,
    id: documentId,
    apply: async (image) => firstOf(await service.sign({ caid, weid, documentId }, image)),
    async confirm(applied, signature) {
      const metadata: FormConfirmation = { caId: caid, weId: weid, currentTemplateType, ...signature };
      unrefused(await service.confirm({ caid, weid, documentId, claimTicket: applied.claimTicket }, metadata));
      return applied;
    },
  };
}

/** The form that was signed before this one, in another window or in the other language. */
export function signedMeanwhile(error: unknown): GeneratedForm | undefined {
  const { status, data } = (error as RestOperationError | undefined)?.causedBy ?? {};
  return status === 409 ? data?.content : undefined;
}
