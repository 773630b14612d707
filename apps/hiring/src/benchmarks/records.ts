/**
 * What others pay for the same work. The services stand below the base of reporting, and answer `{ content }`, which is told here.
 */

/** GET /compbenchmark-rem/eligibility/:caid */
export interface BenchmarkEligibility {
  purchasingAuthority?: boolean;
}

/** GET /compbenchmark-rem/credits/caid/:caid. One credit shows what one job is paid, for as long as `durationInMonths` says. */
export interface BenchmarkCredits {
  freeCreditsAvailable?: number;
  paidCreditsAvailable?: number;
}

/** GET /compbenchmark-rem/benchmark/caid/:caid/current-credit-price: credits are sold in packages of so many. */
export interface CreditPrice {
  /** `price` is that of the whole package, in dollars. */
  basePriceInfo: { credits: number; price: number };
  durationInMonths?: number;
}

/**
 * POST /compbenchmark-rem/credits/caid/:caid/purchase answers the `BenchmarkCredits` after it. Any other quantity than a package's is a 400.
 */
export interface CreditPurchase {
  quantity: number;
  expectedPrice: number;
  /** Chosen by the page: sent again under the same, it is bought once. Not every service knows it. */
  requestId?: string;
}

/**
 * POST /compbenchmark-rem/credits/caid/:caid/consume answers the `BenchmarkCredits` after it. The same job takes one credit, however often
 * it is sent. A 400 for a job that there isn't, or before the terms are accepted; a 409 where no credit is left.
 */
export interface CreditUse {
  caid: string;
  visierJobId: string;
  visierJobTitle: string;
}

/**
 * GET /compbenchmark-rem/terms/caid/:caid, and PUT of the same address with `{ id }` of the agreement, which accepts it and answers the
 * terms as they stand then.
 */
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
