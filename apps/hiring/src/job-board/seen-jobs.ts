import { onBroadcast } from '@vandrel/framework/eventing';
import type { ListShown } from './job-board-analytics';
import { JOBS_CHANGED } from './job-board-service';
import type { PostedJob } from './records';

interface SeenJobList {
  caid: string;
  jobs: readonly PostedJob[];
  visibleList: ListShown<PostedJob>;
}

/**
 * Remembers the list of jobs while the user looks at the candidates of one. When they go back, the
 * list is the same as before.
 */
export class SeenJobs {
  static readonly registeredName = 'HrSeenJobs';
  private seenList: SeenJobList | undefined = undefined;

  constructor() {
    onBroadcast(JOBS_CHANGED, () => this.forget());
  }

  keep(seen: SeenJobList): void {
    this.seenList = seen;
  }
  seenIn(caid: string): SeenJobList | undefined {
    return this.seenList?.caid === caid ? this.seenList : undefined;
  }
  /** Returns the remembered jobs only once, so that the list loads current data the next time. */
  take(caid: string): readonly PostedJob[] | undefined {
    const jobs = this.seenIn(caid)?.jobs;
    this.forget();
    return jobs;
  }
  forget(): void {
    this.seenList = undefined;
  }
}
