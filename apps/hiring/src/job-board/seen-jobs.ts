import { onBroadcast } from '@vandrel/framework/eventing';
import { JOBS_CHANGED } from './jobs-service';
import type { PostedJob } from './records';
import type { ListShown } from './reports';

interface Seen {
  caid: string;
  jobs: readonly PostedJob[];
  shown: ListShown<PostedJob>;
}

/** The jobs that somebody has looked at, while they see who has applied for one: they find the others as they have left them. */
export class SeenJobs {
  static readonly registeredName = 'HrSeenJobs';
  private seen: Seen | undefined = undefined;

  constructor() {
    onBroadcast(JOBS_CHANGED, () => this.forget());
  }

  keep(seen: Seen): void {
    this.seen = seen;
  }
  of(caid: string): Seen | undefined {
    return this.seen?.caid === caid ? this.seen : undefined;
  }
  /** Once: whoever opens the list anew sees what there is by then. */
  take(caid: string): readonly PostedJob[] | undefined {
    const found = this.of(caid)?.jobs;
    this.forget();
    return found;
  }
  forget(): void {
    this.seen = undefined;
  }
}
