import { Action } from '@vandrel/framework/action';
import { DataError, isRefusal } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { runInAction } from 'mobx';
import { allowJob, denyJob, loadBenchmarkApplication, onBenchmark } from './benchmark-script';
import { BenchmarkCreditService, type RequestedJob } from './benchmarks-service';
import type { BenchmarkApplication } from './records';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export type BenchmarkScreen =
  'intro' | 'benchmarks' | 'buyCredits' | 'confirmPurchase' | 'learnMore';

/**
 * Controls the dialog: first the terms, then the benchmarks, and the purchase of credits if none
 * are left.
 */
export class BenchmarkController {
  private readonly accounts = inject(BenchmarkCreditService);
  screen: BenchmarkScreen = 'intro';
  private previous: BenchmarkScreen = 'benchmarks';
  /** The job for which the benchmark service is waiting, until it is allowed or denied. */
  private job: RequestedJob | undefined = undefined;
  readonly terms = new Load(() => this.accounts.terms(this.company.caid));
  readonly price = new Load(() => this.accounts.price(this.company.caid));
  readonly balance = new Load(() => this.accounts.balance(this.company.caid));
  readonly application = new Load<BenchmarkApplication>(() =>
    loadBenchmarkApplication(this.company.getClientPlatformGroup().ceid ?? ''),
  );
  readonly accepting = new Action(() => this.accept(), 'benchmarks');
  readonly buying = new Action(() => this.buyNow(), 'benchmarks');
  private end: (() => void) | undefined = undefined;
  private isOver = false;

  constructor(private readonly company: ClientSelectionItem) {
    observed(this);
  }

  connect() {
    void this.price.run();
    void this.balance.run();
    void this.terms.run().then(() => this.isAccepted && this.begin());
    return [
      this.terms.end,
      this.price.end,
      this.balance.end,
      this.application.end,
      () => {
        this.isOver = true;
        this.deny('benchmarks.noCredit');
        this.end?.();
      },
    ];
  }

  get isAccepted(): boolean {
    return this.terms.value?.hasAcknowledgements === true;
  }
  go(screen: BenchmarkScreen): void {
    this.previous = this.screen;
    this.screen = screen;
  }
  back(): void {
    this.go(this.previous);
  }
  async loadApplication(): Promise<void> {
    await this.application.run();
    if (!this.application.value || this.isOver || this.end) return;
    this.end = onBenchmark('JOB_REQUESTED', (job) => void this.request(job));
  }

  private async accept() {
    const accepted = await this.accounts.accept(this.company.caid, this.terms.value!.agreement!.id);
    this.terms.value = accepted;
    if (this.isAccepted) this.begin();
  }
  private begin() {
    if (this.isOver) return;
    if (this.screen === 'intro') this.screen = 'benchmarks';
    void this.loadApplication();
  }

  /**
   * Shows the job if there is a credit for it. The request is sent even without credits, because a
   * colleague may have already paid for this job.
   */
  private async request(job: RequestedJob) {
    this.job = job;
    try {
      await this.use(job);
    } catch (error) {
      await this.balance.again();
      if (this.balance.value === 0 && isRefusal(error)) return this.go('buyCredits');
      Tracker.errors.log(error);
      this.deny('benchmarks.useFailed');
    }
  }

  /** Buys credits for the job that is waiting. */
  private async buyNow() {
    const { job } = this;
    try {
      if (!job) throw new DataError('missing last requested job');
      await this.accounts.buyCredits(this.company.caid, this.price.value!);
      await this.use(job);
    } catch (error) {
      Tracker.errors.log(error);
      this.deny('buyCreditsFailed');
      void this.balance.again();
      void this.price.replace();
    }
    this.go('benchmarks');
  }

  private async use(job: RequestedJob) {
    const left = await this.accounts.spendCredit(this.company.caid, job);
    runInAction(() => {
      this.balance.value = left;
      this.job = undefined;
    });
    allowJob(job.jobId);
  }
  private deny(why: Key) {
    if (!this.job) return;
    this.job = undefined;
    denyJob(textOf(why));
  }
}
