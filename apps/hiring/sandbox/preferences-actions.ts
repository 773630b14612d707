import type { Individual } from '../src/candidates/records';
import { actionTriggers, actionTypes } from '../src/codes';
import type { PipelineStage } from '../src/records';
import type { KeptApplication, PostingBook } from './postings-book';

/** Adds a feedback request to the tasks of a colleague, and sends them an email. */
export function askFeedback(
  book: PostingBook,
  application: KeptApplication,
  individual: Individual,
  requestedBy: string,
): void {
  const { company, world, feedbackRequests } = book;
  feedbackRequests.push({
    id: book.newId('F'),
    application,
    individual,
    requestedBy,
    requestedAt: book.now(),
  });
  const employee = company.people.find(({ weid }) => weid === individual.ueid);
  const recipient = employee ?? world.users.find(({ guid }) => guid === individual.ueid);
  const { firstName, lastName } = application.applicant;
  if (recipient?.email)
    world.send({
      to: recipient.email,
      subject: `What do you think of ${firstName} ${lastName}?`,
      text: `${requestedBy} asks for your opinion. Sign in to the portal, and open Hiring.`,
    });
}

const actionsAt = ({ actions }: PipelineStage) =>
  actions.filter(({ trigger }) => trigger === actionTriggers.reached);
/** True if applicants get a message when they reach this stage. */
export const hasMessageAction = (stage: PipelineStage): boolean =>
  actionsAt(stage).some(({ type }) => type === actionTypes.thank);

/**
 * Runs the actions of a stage that an applicant has reached. Colleagues who have left the company
 * are skipped.
 */
export function runStageActions(
  book: PostingBook,
  application: KeptApplication,
  /** The user who has moved the applicant. Missing if they have just applied. */
  by?: Individual,
): void {
  const { company, world } = book;
  const { applicant, posting, stage } = application;
  for (const { type, recipients, text } of actionsAt(stage)) {
    if (type === actionTypes.thank)
      world.send({
        to: applicant.email,
        subject: `${posting.details.title} at ${company.name}`,
        text: text || `Thank you, ${applicant.firstName}. We will write to you.`,
      });
    if (type !== actionTypes.askFeedback) continue;
    // Colleagues aren't asked again if the applicant returns to this stage.
    const requests = book.feedbackRequests.filter((one) => one.application === application);
    const askedIds = requests.map(({ individual }) => individual.ueid);
    const colleaguesToAsk = book.managers.filter(
      ({ ueid }) => recipients.includes(ueid) && !askedIds.includes(ueid),
    );
    for (const colleague of colleaguesToAsk) {
      const isOwnMove = !by || by.ueid === colleague.ueid;
      askFeedback(book, application, colleague, isOwnMove ? company.name : by.displayText);
    }
  }
}

export function moveTo(
  book: PostingBook,
  application: KeptApplication,
  stage: PipelineStage,
  by: Individual,
): void {
  if (stage === application.stage) return;
  application.stage = stage;
  runStageActions(book, application, by);
}

/** Returns the last stages of a process: that of hired candidates, and that of all others. */
export function lastStagesOf(stages: readonly PipelineStage[]): {
  hired: PipelineStage | undefined;
  others: PipelineStage | undefined;
} {
  const hired = stages.find(({ isHired }) => isHired) ?? stages.find(({ isFinal }) => isFinal);
  return { hired, others: stages.findLast((stage) => stage.isFinal && stage !== hired) };
}
