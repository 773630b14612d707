import type { Company, World } from '@vandrel/sandbox/world';
import type { BenchmarkCredits } from '../src/benchmarks/records';

/**
 * The pay for an hour of this work, in dollars: the 25th percentile, the median and the 75th
 * percentile.
 */
export type PayQuartiles = readonly [low: number, middle: number, high: number];
/** The jobs for which the benchmark service knows the pay. */
export const benchmarkedJobs: readonly {
  jobId: string;
  en: string;
  es: string;
  pay: PayQuartiles;
}[] = [
  { jobId: 'B101', en: 'Shop manager', es: 'Gerente de tienda', pay: [24.1, 28.75, 34.2] },
  { jobId: 'B102', en: 'R&D manager', es: 'Gerente de I+D', pay: [48.3, 57.9, 70.15] },
  { jobId: 'B103', en: 'Cashier', es: 'Cajero', pay: [14.2, 16.05, 18.6] },
  { jobId: 'B104', en: 'Stock clerk', es: 'Almacenista', pay: [15.4, 17.35, 20.1] },
  { jobId: 'B105', en: 'Driver', es: 'Conductor', pay: [18.9, 22.4, 26.75] },
  { jobId: 'B106', en: 'Dental hygienist', es: 'Higienista dental', pay: [36.2, 42.1, 47.8] },
];
export const jobKnownAs = (id: unknown) => benchmarkedJobs.find(({ jobId }) => jobId === id);

/** The number of free credits with which a company starts. The default is one. */
const freeAtFirst: Readonly<Record<string, number>> = { A10121: 0, A10150: 3 };

export class BenchmarkBook {
  hasAcknowledgements = false;
  /** The size of each purchased package, and the ID of the request that bought it. */
  readonly purchases: { quantity: number; requestId?: string }[] = [];
  readonly usedJobIds = new Set<string>();
  /** Until when the benchmark service may show each job, in milliseconds since 1970. */
  readonly allowedUntil = new Map<string, number>();
  private readonly free: number;

  constructor(
    { caid }: Company,
    private readonly world: World,
  ) {
    this.free = freeAtFirst[caid] ?? 1;
  }

  /** Free credits are used first. */
  get credits(): BenchmarkCredits {
    const paid = this.purchases.reduce((sum, { quantity }) => sum + quantity, 0);
    const freeCreditsAvailable = Math.max(0, this.free - this.usedJobIds.size);
    return {
      freeCreditsAvailable,
      paidCreditsAvailable: paid - Math.max(0, this.usedJobIds.size - this.free),
    };
  }
  isShown(jobId: string): boolean {
    return (this.allowedUntil.get(jobId) ?? 0) > this.world.now().getTime();
  }
}
