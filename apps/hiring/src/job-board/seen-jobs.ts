import { onBroadcast } from '@vandrel/framework/eventing';
import type { ListShown } from './job-board-analytics';
import { JOBS_CHANGED } from './job-board-service';
import type { PostedJob } from './records';

interface SeenJobList {
  caid: string;
  jobs: readonly PostedJob[];
  shown: ListShown<PostedJob>;
}

/** The jobs that somebody has looked at, while they see who has applied for one: they find the others as they have left them. */
export class SeenJobs {
  static readonly registeredName = 'HrSeenJobs';
  private seen: SeenJobList | undefined = undefined;

  constructor() {
    onBroadcast(JOBS_CHANGED, () => this.forget());
  }

  keep(seen: SeenJobList): void {
    this.seen = seen;
  }
  seenIn(caid: string): SeenJobList | undefined {
    return this.seen?.caid === caid ? this.seen : undefined;
  }
  /** Once: whoever opens the list anew sees what there is by then. */
  take(caid: string): readonly PostedJob[] | undefined {
    const found = this.seenIn(caid)?.jobs;
    this.forget();
    return found;
  }
  forget(): void {
    this.seen = undefined;
  }
}
