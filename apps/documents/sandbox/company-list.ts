import type { DocumentAction, DocumentRecord } from '../src/data/records';

/** The filter by action. A document that asks for two things matches both. */
const actionFilters: Readonly<
  Partial<Record<DocumentAction, (document: DocumentRecord) => unknown>>
> = {
  ACKNOWLEDGE: ({ acknowledge }) => acknowledge,
  E_SIGNATURE: ({ eSign }) => eSign,
  FILLABLE_FORM: ({ isFillable }) => isFillable,
  UPLOAD_REQUEST: ({ companyDocumentRequest }) => companyDocumentRequest,
  NONE: ({ acknowledge, eSign, isFillable, companyDocumentRequest }) =>
    !(acknowledge || eSign || isFillable || companyDocumentRequest),
};

const byName = new Intl.Collator('en', { numeric: true });
const defaultLimit = 25;

/**
 * Returns one page of the documents that match the query. Documents of the same name always come in
 * the same order, so that none appears on two pages.
 */
export function pageOf(
  documents: readonly DocumentRecord[],
  query: URLSearchParams,
): { page: DocumentRecord[]; total: number } {
  const isWanted = (name: string, matches: (value: string) => unknown) => {
    const values = query.getAll(name);
    return values.length === 0 || values.some(matches);
  };
  const search = (query.get('search') ?? '').toLowerCase();
  const found = documents.filter(
    (document) =>
      document.fullName.toLowerCase().includes(search) &&
      isWanted('category', (id) => document.category === id) &&
      isWanted('fileType', (type) => document.fileExtension?.toUpperCase() === type) &&
      isWanted('status', (status) => document.status === status) &&
      isWanted('action', (action) => actionFilters[action as DocumentAction]?.(document)) &&
      isWanted('onboardingOnly', (isOnly) => isOnly !== 'true' || document.onboarding),
  );
  const direction = query.get('sortAsc') === 'false' ? -1 : 1;
  const compare = (one: DocumentRecord, other: DocumentRecord) =>
    byName.compare(one.baseName, other.baseName) || byName.compare(one.id, other.id);
  found.sort((one, other) => direction * compare(one, other));
  const offset = Number(query.get('offset') ?? 0);
  const limit = Number(query.get('limit') ?? defaultLimit);
  return { page: found.slice(offset, offset + limit), total: found.length };
}
