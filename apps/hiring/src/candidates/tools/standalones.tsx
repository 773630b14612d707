import { useChildTracker } from '@vandrel/quon/hooks';
import { quon } from '@vandrel/quon/quon';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import type { ComponentType, ReactNode } from 'react';
import { DownloadError } from '../drawer/download-error';
import { MeetingCard, SchedulerCard, SchedulerError } from './scheduler-cards';
import type { SchedulerData } from './scheduling';

/** Of whom a host tells. */
export interface SchedulerContext {
  qelCaid: string;
  applicantId: string;
  applicantFirstName: string;
  applicantLastName: string;
  applicantEmail: string;
  companyName: string;
  job: { details: { title: string } };
}

const dataOf = (schedulerId: string, context: SchedulerContext): { data: SchedulerData } => ({
  data: {
    schedulerId,
    caid: context.qelCaid,
    applicantId: context.applicantId,
    firstName: context.applicantFirstName,
    lastName: context.applicantLastName,
    applicantEmail: context.applicantEmail,
    jobTitle: context.job.details.title,
    companyName: context.companyName,
  },
});

/** For pages and drawers of other applications, which keep nobody from leaving. */
function standalone<P extends object, C = unknown>(name: string, View: ComponentType<P>, load: (context: C) => P) {
  function Frame({ children }: { children?: ReactNode }) {
    const [, TrackerProvider] = useChildTracker({ root: name });
    return <TrackerProvider>{children}</TrackerProvider>;
  }
  const tracker = quon.tracker.child({ context: { component: name } });
  // Pages hand over the context alone, drawers the state of the portal before it.
  return withLazyloadBoundary(View, Frame, (...given: unknown[]) => load(given.at(-1) as C), {
    onError: (error) => tracker.error(error),
    onDirtyPrompt: async () => undefined,
  });
}

export const CronofyMeetingCard = standalone('CronofyMeetingCard', MeetingCard, (context: SchedulerContext) =>
  dataOf('cronofy-scheduler-button-meetings', context),
);
export const CronofySchedulerCard = standalone(
  'CronofySchedulerCard',
  SchedulerCard,
  ({ incomingDrawerContext }: { incomingDrawerContext: SchedulerContext }) =>
    dataOf('cronofy-scheduler-button-standalone', incomingDrawerContext),
);
export const CronofySchedulerErrorMessageStandalone = standalone('CronofySchedulerErrorMessageStandalone', SchedulerError, () => ({}));
export const CandidateDocumentDownloadErrorMessageStandalone = standalone(
  'CandidateDocumentDownloadErrorMessageStandalone',
  DownloadError,
  () => ({}),
);
