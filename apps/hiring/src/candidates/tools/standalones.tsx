import { standaloneComponent } from '@vandrel/quon/view/standalone-component';
import type { ComponentType } from 'react';
import { DownloadErrorAlert } from '../drawer/download-error';
import { MeetingCard, SchedulerCard, SchedulerErrorAlert } from './scheduler-cards';
import type { SchedulerData } from './scheduling';

/** The context that a host page passes. */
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

/**
 * Creates a component for other pages. Pages pass only the context, but drawers pass the portal's
 * state before it.
 */
const componentWithContext = <P extends object, C = unknown>(
  name: string,
  View: ComponentType<P>,
  propsOf: (context: C) => P,
) =>
  standaloneComponent(name, View, (...loadArguments: unknown[]) => {
    const context = loadArguments.at(-1) as C;
    return propsOf(context);
  });

export const CronofyMeetingCard = componentWithContext(
  'CronofyMeetingCard',
  MeetingCard,
  (context: SchedulerContext) => dataOf('cronofy-scheduler-button-meetings', context),
);
export const CronofySchedulerCard = componentWithContext(
  'CronofySchedulerCard',
  SchedulerCard,
  ({ incomingDrawerContext }: { incomingDrawerContext: SchedulerContext }) =>
    dataOf('cronofy-scheduler-button-standalone', incomingDrawerContext),
);
export const CronofySchedulerErrorMessageStandalone = componentWithContext(
  'CronofySchedulerErrorMessageStandalone',
  SchedulerErrorAlert,
  () => ({}),
);
export const CandidateDocumentDownloadErrorMessageStandalone = componentWithContext(
  'CandidateDocumentDownloadErrorMessageStandalone',
  DownloadErrorAlert,
  () => ({}),
);
