import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { Load } from '@vandrel/framework/load';
import { serviceBase } from '@vandrel/framework/page';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { toast } from '@vandrel/framework/toasts';
import { quon } from '@vandrel/quon/quon';
import { fetchScript } from '../../fetch-script';
import { schedulingService } from '../client';
import { schedulerScriptKey } from '../codes';
import type { SchedulingRequest } from '../records';

/** The candidate to invite, and the job. */
export interface SchedulerData {
  /** The ID of the scheduler's element. */
  schedulerId: string;
  caid: string;
  applicantId: string;
  firstName: string;
  lastName: string;
  applicantEmail: string;
  jobTitle: string;
  /** If empty, nothing is requested. */
  companyName: string;
}

/** The event data from the scheduler's element after an invitation was sent. */
interface RequestCreated {
  scheduling_request: {
    scheduling_request_id: string;
    primary_select_url?: string;
    dashboard_url?: string;
    summary?: string;
    duration?: { minutes: number };
  };
}

const expiryHours = 4;
const hour = 3_600_000;
export const invitedEventName = 'cronofy.scheduler.success';
export const notInvitedEventName = 'cronofy.scheduler.error';

let script: Promise<void> | undefined;
/** Loads the script that defines the scheduler's element. */
function loadScheduler(): Promise<void> {
  if (customElements.get('cronofy-scheduler-button')) return Promise.resolve();
  script ??= fetchScript(serviceBase(schedulerScriptKey)).catch((error) => {
    script = undefined;
    throw error;
  });
  return script;
}
export const hasScheduler = (): boolean => serviceBase(schedulerScriptKey) !== '';

/** Loads and saves invitations to interviews. Users create them in the scheduler's own dialog. */
export class Scheduling {
  /**
   * Refreshes by itself, because the token expires after a few hours and a drawer can stay open for
   * longer.
   */
  readonly token = new RefreshingLoad(
    async ({ caid, companyName }: SchedulerData) => {
      const [token] = await Promise.all([
        schedulingService.getSignedJwt({ caid }, { tenantName: companyName, expiryHours }),
        loadScheduler(),
      ]);
      return token;
    },
    (expiryHours - 0.5) * hour,
  );
  readonly requests = new Load(
    async ({ caid, applicantId }: SchedulerData) =>
      await schedulingService.getScheduleRequests({ caid, applicantId }),
  );

  constructor(
    readonly data: SchedulerData,
    private readonly withList: boolean,
  ) {}

  connect() {
    if (!this.data.companyName) return [];
    return [this.withList && this.requests.start(this.data), this.token.start(this.data)];
  }

  /** Saves an invitation from the dialog, so that colleagues can see it, too. */
  readonly record = async (event: CustomEvent<RequestCreated>): Promise<void> => {
    event.stopPropagation();
    const { scheduling_request: made } = event.detail;
    const { caid, applicantId, companyName } = this.data;
    const request: Omit<SchedulingRequest, 'created'> = {
      schedulingId: made.scheduling_request_id,
      schedulingUrl: made.primary_select_url,
      dashboardUrl: made.dashboard_url,
      summary: made.summary,
      companyName,
      duration: made.duration && { minutes: made.duration.minutes },
    };
    try {
      await new IdempotentRequest().send(
        () => schedulingService.postScheduleRequest({ caid, applicantId }, request),
        async () => {
          const scheduleRequests = await schedulingService.getScheduleRequests({
            caid,
            applicantId,
          });
          return scheduleRequests.some(({ schedulingId }) => schedulingId === request.schedulingId);
        },
      );
    } catch (error) {
      quon.tracker.error(error);
      quon.bus.fire(notInvitedEventName);
      return;
    }
    void toast('candidate.interview.sent');
    if (this.withList) void this.requests.again();
    void quon.bus.fire(invitedEventName);
  };
}
