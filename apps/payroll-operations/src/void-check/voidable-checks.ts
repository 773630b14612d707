import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { Tracker } from '@vandrel/framework/tracking';
import { processedChecks } from '@vandrel/payroll/processed-checks';
import type { Answer, Figure, SolvettaStatus } from '@vandrel/payroll/records';
import { parseISO } from 'date-fns';
import { uniqBy } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import type { PayeeDisplay } from '../shared/payees';

export interface VoidableCheck {
  payPeriodId: string;
  stubId: string;
  checkNbr: string | number | null;
  /** Midnight of that day, where the browser stands. */
  checkDate: Date;
  solvettaStatus?: SolvettaStatus | null;
  isSolvetta: boolean;
  /** It went to the payee's account; never for a vendor. */
  isDD: boolean;
  /** Null for a user who may not see it. */
  netPayAmount?: Figure | null;
}
export interface VoidableChecksPage {
  content: VoidableCheck[];
  /** How many there are on all pages. */
  metadata: { pagination: { totalElements: number } };
}

const pageOf = (content: VoidableCheck[], { metaData: { pagination } }: Answer): VoidableChecksPage => ({
  content,
  metadata: { pagination: { totalElements: pagination?.totalElements ?? content.length } },
});

interface Range {
  startDate?: string;
  endDate?: string;
  page?: number;
}
const asOfToday = () => new Date().toISOString().slice(0, 10);

export async function fetchVoidableWorkerChecks(clientId: string, workerId: string, range: Range): Promise<VoidableChecksPage> {
  const answer = await processedChecks.voidableWorkerChecks({ clientId, workerId, today: asOfToday(), ...range });
  const checks = (answer.data ?? []).flatMap(({ payPeriodID, checkDate, workers }) =>
    workers
      .flatMap((worker) => worker.checks)
      .map(({ workerPeriodCheckID, isDirectDeposit, ...check }) => ({
        ...check,
        payPeriodId: `${payPeriodID}`,
        stubId: `${workerPeriodCheckID}`,
        checkDate: parseISO(checkDate),
        isDD: isDirectDeposit,
      })),
  );
  return pageOf(checks, answer);
}

export async function fetchVoidableThirdPartyChecks(clientId: string, vendorId: string, range: Range): Promise<VoidableChecksPage> {
  const answer = await processedChecks.voidableThirdPartyChecks({ clientId, vendorId, today: asOfToday(), ...range });
  const checks = (answer.data ?? []).map(({ payPeriodId, checkId, checkDate, solvettaIndicator, ...check }) => ({
    ...check,
    payPeriodId: `${payPeriodId}`,
    stubId: `${checkId}`,
    checkDate: parseISO(checkDate),
    isSolvetta: solvettaIndicator,
    isDD: false,
  }));
  return pageOf(checks, answer);
}

/** `checkDate`: "2026-12-31", or none for all. Pages begin with 1 here, and with 0 at the service. */
export function fetchVoidableChecks(checkDate: string | null, page: number, payeeId: string, isVendor: boolean, clientId: string) {
  const range = { page: page - 1, ...(checkDate && { startDate: checkDate, endDate: checkDate }) };
  return isVendor ? fetchVoidableThirdPartyChecks(clientId, payeeId, range) : fetchVoidableWorkerChecks(clientId, payeeId, range);
}

const STEP = 10;

/** The checks of one payee that can still be voided: a few at first, and more on request, to the very last. */
export class VoidableChecks {
  fetched: readonly VoidableCheck[] = [];
  shownCount = 0;
  available = 0;
  state: 'idle' | 'loading' | 'failed' = 'idle';
  error: unknown = undefined;
  /** Settles with the first ones. */
  readonly loaded: Promise<void>;
  private page = 0;
  private readonly answers = latest();

  constructor(
    readonly payee: Pick<PayeeDisplay, 'id' | 'isVendor'>,
    readonly checkDate: string | null,
    private readonly clientId: string,
  ) {
    makeAutoObservable<this, 'answers' | 'clientId'>(
      this,
      { loaded: false, answers: false, clientId: false },
      { autoBind: true, deep: false },
    );
    this.loaded = this.loadMoreChecks();
  }

  get shown(): readonly VoidableCheck[] {
    return this.fetched.slice(0, this.shownCount);
  }
  /** Nobody would want to look through all of them. */
  get isLong(): boolean {
    return this.available > STEP;
  }
  get hasMore(): boolean {
    return this.shownCount < this.fetched.length || this.hasMorePages;
  }
  private get hasMorePages(): boolean {
    return this.page === 0 || this.fetched.length < this.available;
  }

  /** Also the first ones, and once more what has failed. */
  async loadMoreChecks(): Promise<void> {
    if (this.state === 'loading') return;
    const wanted = this.shownCount + STEP;
    if (wanted <= this.fetched.length || !this.hasMorePages) return this.show(wanted);
    this.state = 'loading';
    try {
      const { payee, checkDate, clientId, page } = this;
      const next = await this.answers.take(fetchVoidableChecks(checkDate, page + 1, payee.id, payee.isVendor, clientId));
      if (next !== OVERTAKEN) this.take(next, wanted);
    } catch (error) {
      Tracker.errors.log(error);
      runInAction(() => Object.assign(this, { state: 'failed', error }));
    }
  }
  end(): void {
    this.answers.end();
  }

  private take({ content, metadata }: VoidableChecksPage, wanted: number) {
    this.page += 1;
    this.fetched = uniqBy([...this.fetched, ...content], ({ stubId }) => stubId);
    // A page without any is the last one, whatever the count says.
    this.available = content.length > 0 ? metadata.pagination.totalElements : this.fetched.length;
    this.show(wanted);
  }
  private show(wanted: number) {
    this.shownCount = Math.min(wanted, this.fetched.length);
    this.state = 'idle';
    this.error = undefined;
  }
}
