import { customFieldsRight, type FieldData, fieldKinds, secondSignerTypes, signatureFieldNames } from '@vandrel/pdf/fields';
import type { FormField } from '@vandrel/pdf/write';
import { uniq } from 'es-toolkit';
import type { DocumentSigner, NewForm } from '../data/records';
import { personalFieldOf } from './personal-fields';

/** Whoever gets the form signs first, and after them their supervisor or somebody who is named. */
function signersIn(fields: readonly FieldData[]): DocumentSigner[] {
  if (!fields.some(({ type }) => type === fieldKinds.signature)) return [];
  const second = fields.find(({ elementId }) => elementId === signatureFieldNames[1]);
  const signers: DocumentSigner[] = [{ signerOrder: 1, signerTypeId: 'WORKER_SIGNER' }];
  if (second?.signerType === secondSignerTypes.supervisor) signers.push({ signerOrder: 2, signerTypeId: 'MANAGER_SIGNER' });
  if (second?.signerType === secondSignerTypes.person)
    signers.push({ signerOrder: 2, signerTypeId: 'STATIC_WEID_SIGNER', signerIdentifier: second.signerWeid });
  return signers;
}

/** What the service is told of a form, beside its file. */
export function factsOfFields(fields: readonly FieldData[]) {
  const hasCustomFields = fields.some(({ type }) => type === fieldKinds.custom);
  // Older forms don't say of all their fields what guards them.
  const guards = fields.flatMap(({ isSmartField, smartFieldId, securityGuid = personalFieldOf(smartFieldId)?.securityGuid }) =>
    isSmartField === 'true' && securityGuid ? [securityGuid] : [],
  );
  return {
    fileExtension: 'pdf',
    isFillable: true,
    isCompleted: !fields.some(({ type }) => type === fieldKinds.signature),
    securityGuids: uniq(hasCustomFields ? [...guards, customFieldsRight] : guards),
    documentSigners: signersIn(fields),
    customFieldIndicator: hasCustomFields,
  } satisfies Partial<NewForm>;
}

/** Of fields that were made elsewhere only their kind is known. */
const dataOf = ({ kind, places: [place] }: FormField): FieldData => ({
  ...(kind === fieldKinds.signature && { type: kind }),
  ...place?.data,
});

export const factsOf = (fields: readonly FormField[], about: Pick<NewForm, 'baseName' | 'docId' | 'classification'>) => ({
  ...about,
  ...factsOfFields(fields.map(dataOf)),
});
