import { IllegalArgumentError } from '@vandrel/framework/errors';
import { printService } from '@vandrel/payroll/printing';
import type { NumberOrText, ThirdPartyCheckRecord } from '@vandrel/payroll/records';
import { isNil, sortBy, uniq } from 'es-toolkit';
import { BehaviorSubject, type Observable } from 'rxjs';

interface Paging {
  /** The page, starting at 0. */
  pageNumber: number;
  pageSize: number;
}
interface VendorChecksRequest {
  clientId: string;
  payPeriodId?: string;
  /** True for a processed payroll. */
  isPostProc?: boolean;
  searchValue?: string;
}

/** A vendor check of a processed payroll. `checkSeqNumber` numbers the checks of one vendor. */
export interface ProcessedVendorCheck extends ThirdPartyCheckRecord {
  id: string;
  checkSeqNumber: number;
  agencyInfo: { agencyId: string | undefined; name: string };
}
/** The checks of one vendor in an open payroll. */
export interface VendorCheckGroup {
  agencyInfo: { agencyId: string; name: string };
  checks: {
    id: string;
    amount: NumberOrText | null;
    origCheckNumber: string | null;
    origCheckDate: string | null;
    checkTypeId: string;
  }[];
}
interface VendorChecksPage {
  checks: ProcessedVendorCheck[] | VendorCheckGroup[];
  metaData: Record<string, any>;
}

export function numberedByVendor(rows: readonly ThirdPartyCheckRecord[]): ProcessedVendorCheck[] {
  const counts = new Map<string | undefined, number>();
  return rows.map((row) => {
    const { checkId: id, clientThirdPartyAgencyId: agencyId, vendorName: name } = row;
    const checkSeqNumber = (counts.get(agencyId) ?? 0) + 1;
    counts.set(agencyId, checkSeqNumber);
    return { ...row, id, checkSeqNumber, agencyInfo: { agencyId, name } };
  });
}

const isNumeric = (id: string) => /^\d+$/.test(id);
/** Groups the checks by vendor. Numeric vendor ids are sorted. */
export function groupedByVendor(rows: readonly ThirdPartyCheckRecord[]): VendorCheckGroup[] {
  const rowsWithVendor = rows.filter((row) => !isNil(row.vendorId));
  // Not `groupBy`, because an object would put numeric ids first.
  const vendorIds = uniq(rowsWithVendor.map((row) => row.vendorId!));
  const groups = vendorIds.map((agencyId): VendorCheckGroup => {
    const vendorRows = rowsWithVendor.filter((row) => row.vendorId === agencyId);
    const checks = vendorRows.map(
      ({ checkId: id, amount, origCheckNumber, origCheckDate, checkTypeId }) => ({
        id,
        amount,
        origCheckNumber,
        origCheckDate,
        checkTypeId,
      }),
    );
    return { agencyInfo: { agencyId, name: vendorRows[0]!.vendorName }, checks };
  });
  if (!vendorIds.every(isNumeric)) return groups;
  return sortBy(groups, [({ agencyInfo }) => Number(agencyInfo.agencyId)]);
}

/** Encodes the search text as the service expects it. */
export const encodedSearch = (text: string): string =>
  btoa(String.fromCharCode(...new TextEncoder().encode(text)));

const maxCachedPages = 10;
const maxPageSize = 200;

/** Loads the vendor checks that a company prints on site, page by page. */
export class PrintListThirdPartyCheckService {
  static readonly registeredName = 'PrintListThirdPartyCheckService';
  private readonly pages = new Map<string, Promise<VendorChecksPage>>();
  private readonly status = new BehaviorSubject<'NOT_LOADED' | 'LOADED'>('NOT_LOADED');

  watch(): Observable<string> {
    return this.status;
  }
  /** Drops the cached pages. Call it after checks were printed. */
  invalidate(): void {
    this.pages.clear();
    this.status.next('NOT_LOADED');
  }

  fetch(paging: Paging, request: VendorChecksRequest): Promise<VendorChecksPage> {
    const { pageNumber, pageSize } = paging;
    if (!(pageNumber >= 0 && pageSize > 0 && pageSize <= maxPageSize))
      throw new IllegalArgumentError('There is no such page.');
    const key = JSON.stringify([pageNumber, pageSize, request]);
    const cachedPage = this.pages.get(key);
    if (cachedPage) return cachedPage;
    const page = this.load(paging, request);
    this.pages.set(key, page);
    if (this.pages.size > maxCachedPages) {
      const [oldestKey] = this.pages.keys();
      this.pages.delete(oldestKey!);
    }
    page.then(
      () => this.status.next('LOADED'),
      () => this.pages.delete(key),
    );
    return page;
  }

  private async load(
    paging: Paging,
    { clientId, payPeriodId, isPostProc, searchValue }: VendorChecksRequest,
  ): Promise<VendorChecksPage> {
    const q = searchValue ? encodedSearch(searchValue) : undefined;
    const params = { ...paging, clientId, payPeriodId, q };
    if (!isPostProc) {
      const { rows, metadata: metaData } = await printService.printListVendorChecks(params);
      return { checks: groupedByVendor(rows), metaData };
    }
    const loadChecks = q ? printService.searchThirdPartyChecks : printService.thirdPartyChecks;
    const { rows, metadata: metaData } = await loadChecks(params);
    return { checks: numberedByVendor(rows), metaData };
  }
}
