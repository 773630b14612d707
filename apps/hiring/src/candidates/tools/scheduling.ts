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
const hourInMilliseconds = 3_600_000;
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
    (expiryHours - 0.5) * hourInMilliseconds,
  );
  readonly requests = new Load(
    async ({ caid, applicantId }: SchedulerData) =>
      await schedulingService.getScheduleRequests({ caid, applicantId }),
  );

  constructor(
    readonly data: SchedulerData,
    /** With `hasList`, the earlier invitations are loaded, too. */
    private readonly options: { hasList: boolean },
  ) {}

  connect() {
    if (!this.data.companyName) return [];
    const { hasList } = this.options;
    return [hasList && this.requests.start(this.data), this.token.start(this.data)];
  }

  /** Saves an invitation from the dialog, so that colleagues can see it, too. */
  readonly record = async (event: CustomEvent<RequestCreated>): Promise<void> => {
    event.stopPropagation();
    const { scheduling_request: created } = event.detail;
    const { caid, applicantId, companyName } = this.data;
    const key = { caid, applicantId };
    const request: Omit<SchedulingRequest, 'created'> = {
      schedulingId: created.scheduling_request_id,
      schedulingUrl: created.primary_select_url,
      dashboardUrl: created.dashboard_url,
      summary: created.summary,
      companyName,
      duration: created.duration && { minutes: created.duration.minutes },
    };
    const isSaved = async () => {
      const savedRequests = await schedulingService.getScheduleRequests(key);
      return savedRequests.some(({ schedulingId }) => schedulingId === request.schedulingId);
    };
    try {
      await new IdempotentRequest().send(
        () => schedulingService.postScheduleRequest(key, request),
        isSaved,
      );
    } catch (error) {
      quon.tracker.error(error);
      quon.bus.fire(notInvitedEventName);
      return;
    }
    void toast('candidate.interview.sent');
    if (this.options.hasList) void this.requests.reload();
    void quon.bus.fire(invitedEventName);
  };
}
