import { today } from '@vandrel/core/day';
import { done, record } from '@vandrel/framework/answers';
import { get, patch, post } from '@vandrel/framework/rest-service';
import type {
  FormConfirmation,
  FormLanguage,
  FormToGenerate,
  GeneratedForm,
  TemplateType,
} from '@vandrel/people/forms';
import type { AppliedSignature, SignatureImage } from '../data/records';
import { asPdf, documentsRemote, requireNoErrors } from '../data/remote';
import type { Signable } from './signature-service';

const entry = 'tovlik.people.remote.url';
const ofPerson = '/party-rem/companies/:caid/workers/:weid';
const taxesOfPerson = '/partytax-rem/companies/:caid/workers/:weid';

/** The people service has different addresses for tax forms and for bank forms. */
const services = {
  DD: documentsRemote(
    {
      generate: record(
        requireNoErrors(post<GeneratedForm, FormToGenerate>()(`${ofPerson}/generateDocument`)),
      ),
      contents: get<Blob>()(`${ofPerson}/documents/:documentId`, { responseType: 'blob' }),
      sign: record(
        post<AppliedSignature, SignatureImage>()(`${ofPerson}/documents/:documentId/signDocument`),
      ),
      confirm: done(
        requireNoErrors(
          patch<unknown, FormConfirmation>()(
            `${ofPerson}/documents/:documentId/confirmSignature/:claimTicket`,
          ),
        ),
      ),
    },
    entry,
  ),
  W4: documentsRemote(
    {
      generate: record(
        requireNoErrors(
          post<GeneratedForm, FormToGenerate>()(`${taxesOfPerson}/generate-document`),
        ),
      ),
      contents: get<Blob>()(`${taxesOfPerson}/documents/:documentId`, { responseType: 'blob' }),
      sign: record(
        post<AppliedSignature, SignatureImage>()(
          `${taxesOfPerson}/documents/:documentId/sign-document`,
        ),
      ),
      confirm: done(
        requireNoErrors(
          patch<unknown, FormConfirmation>()(
            `${taxesOfPerson}/documents/:documentId/confirm-signature/:claimTicket`,
          ),
        ),
      ),
    },
    entry,
  ),
};

export interface FormKey {
  caid: string;
  weid: string;
  currentTemplateType: TemplateType;
}

/**
 * Generates a form from the person's data, valid from today. If the person has already signed one
 * for today, the service returns that.
 */
export function generateForm(
  { caid, weid, currentTemplateType: templateType }: FormKey,
  templateLanguage: FormLanguage,
): Promise<GeneratedForm> {
  const wanted: FormToGenerate = {
    templateType,
    templateLanguage,
    allowMerge: true,
    templateStartDate: today(),
  };
  return services[templateType].generate({ caid, weid }, wanted);
}

export const formContents = (
  { caid, weid, currentTemplateType }: FormKey,
  { docId: documentId }: GeneratedForm,
): Promise<Blob> => services[currentTemplateType].contents({ caid, weid, documentId }).then(asPdf);

export function formToSign(
  { caid, weid, currentTemplateType }: FormKey,
  { docId: documentId }: GeneratedForm,
): Signable {
  const service = services[currentTemplateType];
  return {
    caid,
    id: documentId,
    apply: (image) => service.sign({ caid, weid, documentId }, image),
    async confirm(applied, signature) {
      const metadata: FormConfirmation = {
        caId: caid,
        weId: weid,
        currentTemplateType,
        ...signature,
      };
      await service.confirm({ caid, weid, documentId, claimTicket: applied.claimTicket }, metadata);
      return applied;
    },
  };
}
