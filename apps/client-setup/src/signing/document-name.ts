import { upperFirst } from 'es-toolkit';
import type { DocumentTask } from './signing-service';

/** What is in an envelope. Without names its type says it: "DOCUMENT_ESIG_TAX_PAYMENT_OH" is "Tax payment oh". */
export const nameOf = ({ type, details }: DocumentTask): string =>
  details?.documentTaskDetails?.documentNames?.join(', ') ||
  upperFirst(
    `${type}`
      .replace(/^DOCUMENT_ESIG_/, '')
      .replaceAll('_', ' ')
      .toLowerCase(),
  );
