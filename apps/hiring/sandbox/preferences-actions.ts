import type { Individual } from '../src/candidates/records';
import { actionTriggers, actionTypes } from '../src/codes';
import type { PipelineStage } from '../src/records';
import type { KeptApplication, PostingBook } from './postings-book';

/** A letter, and a task for whoever is asked. */
export function askFeedback(book: PostingBook, application: KeptApplication, individual: Individual, requestedBy: string): void {
  const { company, world, feedbackRequests } = book;
  feedbackRequests.push({ id: book.newId('F'), application, individual, requestedBy, requestedAt: book.now() });
  const { email } = [...company.people, ...world.users].find((one) => individual.ueid === ('guid' in one ? one.guid : one.weid)) ?? {};
  const { firstName, lastName } = application.applicant;
  if (email)
    world.send({
      to: email,
      subject: `What do you think of ${firstName} ${lastName}?`,
      text: `${requestedBy} asks for your opinion. Sign in to the portal, and open Hiring.`,
    });
}

const actionsAt = ({ actions }: PipelineStage) => actions.filter(({ trigger }) => trigger === actionTriggers.reached);
/** Whoever comes there gets a letter. */
export const hasMessageAction = (stage: PipelineStage): boolean => actionsAt(stage).some(({ type }) => type === actionTypes.thank);

/** What happens by itself to whoever has come to a stage. Nobody is asked who has left the company since. */
export function runStageActions(book: PostingBook, application: KeptApplication, by?: Individual): void {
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
    // Nobody is asked again because somebody comes back.
    const present = book.feedbackRequests.filter((one) => one.application === application).map(({ individual }) => individual.ueid);
    for (const individual of book.managers.filter(({ ueid }) => recipients.includes(ueid) && !present.includes(ueid)))
      askFeedback(book, application, individual, by && by.ueid !== individual.ueid ? by.displayText : company.name);
  }
}

export function moveTo(book: PostingBook, application: KeptApplication, stage: PipelineStage, by: Individual): void {
  if (stage === application.stage) return;
  application.stage = stage;
  runStageActions(book, application, by);
}

/** Where those stand who are hired, and where those who aren’t. */
export function lastStagesOf(stages: readonly PipelineStage[]): { hired: PipelineStage | undefined; others: PipelineStage | undefined } {
  const hired = stages.find(({ isHired }) => isHired) ?? stages.find(({ isFinal }) => isFinal);
  return { hired, others: stages.findLast((stage) => stage.isFinal && stage !== hired) };
}
