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
  readonly buying = new Action(() => this.buy(), 'benchmarks');
  private stopListening: (() => void) | undefined = undefined;
  private isClosed = false;

  constructor(private readonly company: ClientSelectionItem) {
    observed(this);
  }

  connect() {
    void this.price.clearAndLoad();
    void this.balance.clearAndLoad();
    void this.terms.clearAndLoad().then(() => this.isAccepted && this.begin());
    return [
      this.terms.end,
      this.price.end,
      this.balance.end,
      this.application.end,
      () => {
        this.isClosed = true;
        this.deny('benchmarks.noCredit');
        this.stopListening?.();
      },
    ];
  }

  get isAccepted(): boolean {
    return this.terms.value?.hasAcknowledgements === true;
  }
  show(screen: BenchmarkScreen): void {
    this.previous = this.screen;
    this.screen = screen;
  }
  back(): void {
    this.show(this.previous);
  }
  async loadApplication(): Promise<void> {
    await this.application.clearAndLoad();
    if (!this.application.value || this.isClosed || this.stopListening) return;
    this.stopListening = onBenchmark('JOB_REQUESTED', (job) => void this.request(job));
  }

  private async accept() {
    const { id } = this.terms.value!.agreement!;
    this.terms.value = await this.accounts.accept(this.company.caid, id);
    if (this.isAccepted) this.begin();
  }
  private begin() {
    if (this.isClosed) return;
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
      await this.spendCredit(job);
    } catch (error) {
      await this.balance.reload();
      if (this.balance.value === 0 && isRefusal(error)) return this.show('buyCredits');
      Tracker.errors.log(error);
      this.deny('benchmarks.useFailed');
    }
  }

  /** Buys credits for the job that is waiting. */
  private async buy() {
    const { job } = this;
    try {
      if (!job) throw new DataError('missing last requested job');
      await this.accounts.buyCredits(this.company.caid, this.price.value!);
      await this.spendCredit(job);
    } catch (error) {
      Tracker.errors.log(error);
      this.deny('buyCreditsFailed');
      void this.balance.reload();
      void this.price.keepAndLoad();
    }
    this.show('benchmarks');
  }

  private async spendCredit(job: RequestedJob) {
    const remaining = await this.accounts.spendCredit(this.company.caid, job);
    runInAction(() => {
      this.balance.value = remaining;
      this.job = undefined;
    });
    allowJob(job.jobId);
  }
  private deny(reason: Key) {
    if (!this.job) return;
    this.job = undefined;
    denyJob(textOf(reason));
  }
}
