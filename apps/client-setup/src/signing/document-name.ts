import { upperFirst } from 'es-toolkit';
import type { DocumentTask } from './signing-service';

/**
 * Returns the names of the documents in an envelope. Without names, it uses the type:
 * "DOCUMENT_ESIG_TAX_PAYMENT_OH" becomes "Tax payment oh".
 */
export const documentNameOf = ({ type, details }: DocumentTask): string =>
  details?.documentTaskDetails?.documentNames?.join(', ') ||
  upperFirst(
    `${type}`
      .replace(/^DOCUMENT_ESIG_/, '')
      .replaceAll('_', ' ')
      .toLowerCase(),
  );
