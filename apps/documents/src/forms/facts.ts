import {
  customFieldsRight,
  type FieldData,
  fieldKinds,
  secondSignerTypes,
  signatureFieldNames,
} from '@vandrel/pdf/fields';
import type { FormField } from '@vandrel/pdf/write';
import { uniq } from 'es-toolkit';
import type { DocumentSigner, NewForm } from '../data/records';
import { personalFieldOf } from './personal-fields';

/** Returns the signers of a form: the reader, and then their supervisor or a chosen person. */
function signersIn(fields: readonly FieldData[]): DocumentSigner[] {
  if (!fields.some(({ type }) => type === fieldKinds.signature)) return [];
  const second = fields.find(({ elementId }) => elementId === signatureFieldNames[1]);
  const signers: DocumentSigner[] = [{ signerOrder: 1, signerTypeId: 'WORKER_SIGNER' }];
  if (second?.signerType === secondSignerTypes.supervisor)
    signers.push({ signerOrder: 2, signerTypeId: 'MANAGER_SIGNER' });
  if (second?.signerType === secondSignerTypes.person)
    signers.push({
      signerOrder: 2,
      signerTypeId: 'STATIC_WEID_SIGNER',
      signerIdentifier: second.signerWeid,
    });
  return signers;
}

/** Returns the metadata that is sent with a form's file. */
export function factsOfFields(fields: readonly FieldData[]) {
  const hasCustomFields = fields.some(({ type }) => type === fieldKinds.custom);
  // Older forms don't contain the required right of each field, so it is looked up.
  const guards = fields.flatMap(
    ({ isSmartField, smartFieldId, securityGuid = personalFieldOf(smartFieldId)?.securityGuid }) =>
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

/**
 * Returns the data of a field. For fields that were created with other software, only signatures
 * have a type.
 */
const dataOf = ({ kind, places: [place] }: FormField): FieldData => ({
  ...(kind === fieldKinds.signature && { type: kind }),
  ...place?.data,
});

export const factsOf = (
  fields: readonly FormField[],
  about: Pick<NewForm, 'baseName' | 'docId' | 'classification'>,
) => ({
  ...about,
  ...factsOfFields(fields.map(dataOf)),
});
