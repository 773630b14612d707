export interface BenchmarkEligibility {
  purchasingAuthority?: boolean;
}

/** One credit shows what one job is paid, for as long as `durationInMonths` says. */
export interface BenchmarkCredits {
  freeCreditsAvailable?: number;
  paidCreditsAvailable?: number;
}

/** Credits are sold in packages of so many. */
export interface CreditPrice {
  /** `price` is that of the whole package, in dollars. */
  basePriceInfo: { credits: number; price: number };
  durationInMonths?: number;
}

export interface CreditPurchase {
  /** That of a package: any other is a 400. */
  quantity: number;
  expectedPrice: number;
  /** Chosen by the page: sent again under the same, it is bought once. Not every service knows it. */
  requestId?: string;
}

export interface CreditUse {
  caid: string;
  visierJobId: string;
  visierJobTitle: string;
}

export interface BenchmarkTerms {
  hasAcknowledgements?: boolean;
  agreement?: { id: number; url?: string };
}

/**
 * The script of the benchmark service, `/jobs/assets/sdk.js` below the registry's `quon.reporting.visier.url`, answers the page's function
 * `visier`. After "bootstrap" it gives a `BenchmarkApplication`, and it tells of the events below whoever has asked for them with "on".
 */
export interface BenchmarkApplication {
  /** Shows the benchmarks in an element, until the function that it answers is called. */
  render(host: HTMLElement): () => void;
}
export interface BenchmarkEvents {
  /** Somebody wants to see what a job is paid. The script waits until the job is allowed or denied. */
  JOB_REQUESTED: { jobId: string; jobName: string };
}
