import { IllegalArgumentError } from '@vandrel/framework/errors';
import { printService } from '@vandrel/payroll/printing';
import type { NumberOrText, ThirdPartyCheckRecord } from '@vandrel/payroll/records';
import { isNil, sortBy } from 'es-toolkit';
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

const isWhole = (id: string) => /^\d+$/.test(id);
/** Groups the checks by vendor. Numeric vendor ids are sorted. */
export function groupedByVendor(rows: readonly ThirdPartyCheckRecord[]): VendorCheckGroup[] {
  const known = rows.filter((row) => !isNil(row.vendorId));
  // Uses a `Set`, because an object would put numeric ids first.
  const groups = [...new Set(known.map((row) => row.vendorId!))].map(
    (agencyId): VendorCheckGroup => {
      const own = known.filter((row) => row.vendorId === agencyId);
      const checks = own.map(
        ({ checkId: id, amount, origCheckNumber, origCheckDate, checkTypeId }) => ({
          id,
          amount,
          origCheckNumber,
          origCheckDate,
          checkTypeId,
        }),
      );
      return { agencyInfo: { agencyId, name: own[0]!.vendorName }, checks };
    },
  );
  return groups.every(({ agencyInfo }) => isWhole(agencyInfo.agencyId))
    ? sortBy(groups, [({ agencyInfo }) => Number(agencyInfo.agencyId)])
    : groups;
}

/** Encodes the search text as the service expects it. */
export const encodedSearch = (text: string): string =>
  btoa(String.fromCharCode(...new TextEncoder().encode(text)));

const pagesKept = 10;
const longestPage = 200;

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
    if (!(pageNumber >= 0 && pageSize > 0 && pageSize <= longestPage))
      throw new IllegalArgumentError('There is no such page.');
    const key = JSON.stringify([pageNumber, pageSize, request]);
    const known = this.pages.get(key);
    if (known) return known;
    const page = this.load(paging, request);
    this.pages.set(key, page);
    if (this.pages.size > pagesKept) this.pages.delete(this.pages.keys().next().value!);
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
    const ask = !isPostProc
      ? printService.printListVendorChecks
      : q
        ? printService.searchThirdPartyChecks
        : printService.thirdPartyChecks;
    const { rows, metadata: metaData } = await ask({ ...paging, clientId, payPeriodId, q });
    return { checks: isPostProc ? numberedByVendor(rows) : groupedByVendor(rows), metaData };
  }
}
