import { DrawerManager } from '@vandrel/framework/drawers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { when } from 'mobx';
import { actionTypes } from '../../codes';
import type { PipelineStage } from '../../records';
import { candidateService } from '../client';
import { loadOffers } from '../offers/offers';
import type { Key } from '../texts/en';
import { drawerIfOnTop } from './drawer-if-on-top';
import { feedbackProposalAnalytics } from './feedback-proposal-analytics';
import type { OpenedCandidate } from './opened-candidate';
import { applicationKeyOf, type CandidateSubject } from './subject';

const textOf = translator<Key>();

const SKIP = 'SKIP';
const PROCEED = 'PROCEED';
type Proposal = 'sendFeedbackRequest' | 'sendOffer';

/**
 * The questions that the user has skipped, by job. Without this, they would have to skip them for
 * every applicant. Both actions are always available in the drawer.
 */
class SkippedProposals extends Set<string> {}
const skipKeyOf = (proposal: Proposal, { jobPostId }: CandidateSubject) =>
  `${proposal} ${jobPostId}`;
const isSkipped = (proposal: Proposal, subject: CandidateSubject) =>
  inject(SkippedProposals).has(skipKeyOf(proposal, subject));

interface Question {
  subject: CandidateSubject;
  proposal: Proposal;
  text: Key;
  args: string[];
  /** The name of the button that accepts the proposal. */
  yes: 'selectIndividuals' | 'continue';
}

/** Returns undefined if the user closes the question without an answer. */
async function answerTo({ subject, proposal, text, args, yes }: Question) {
  const key = `vandrel.app.candidatemanagement.messages.${proposal}`;
  const actions = [
    { actionId: SKIP, actionName: `${key}.action.skip`, isDefault: false },
    { actionId: PROCEED, actionName: `${key}.action.${yes}`, isDefault: true },
  ];
  const message = new VandrelMessage(
    undefined,
    text,
    'INFORMATION',
    actions,
    `${key}.header`,
    args,
  );
  const answer = await showMessage(message);
  if (answer === SKIP) inject(SkippedProposals).add(skipKeyOf(proposal, subject));
  return answer;
}

/**
 * Suggests the next step after the user has moved a candidate forward: first to ask colleagues for
 * feedback, then to send an offer.
 */
export async function proposeNext(opened: OpenedCandidate, statusBefore: string): Promise<void> {
  const { subject, posting } = opened;
  const stages = posting.value?.stages ?? [];
  const steps = stages.filter(({ isFinal }) => !isFinal);
  const stage = steps.find(({ name }) => name === subject.status);
  if (!stage) return;
  const positionBefore = stages.findIndex(({ name }) => name === statusBefore);
  if (positionBefore > stages.indexOf(stage)) return;
  /** False once the user has opened something else or has moved the candidate again. */
  const isStillHere = () => {
    if (!drawerIfOnTop(opened)) return false;
    const { applicationId, status } = opened.subject;
    return applicationId === subject.applicationId && status === subject.status;
  };
  const needsFeedback = await lacksFeedbackRequests(subject, stage);
  if (needsFeedback && isStillHere()) await proposeFeedback(opened, subject);

  const isLastStep = stage === steps.at(-1);
  if (!isLastStep || !opened.rights.hire || isSkipped('sendOffer', subject)) return;
  const offers = await loadOffers(subject);
  if (offers.length > 0 || !isStillHere()) return;
  const answer = await answerTo({
    subject,
    proposal: 'sendOffer',
    text: 'candidate.moved.offer',
    args: [subject.name, stage.name],
    yes: 'continue',
  });
  if (answer === PROCEED) await opened.openOffer();
}

/** True if no colleague was asked for feedback, and the stage doesn't ask anyone by itself. */
async function lacksFeedbackRequests(subject: CandidateSubject, { actions = [] }: PipelineStage) {
  const asksByItself = actions.some(({ type }) => type === actionTypes.askFeedback);
  if (asksByItself || isSkipped('sendFeedbackRequest', subject)) return false;
  const requests = await candidateService
    .feedback(applicationKeyOf(subject))
    .catch(logAndSwallow('An offer can be proposed all the same.'));
  return requests?.length === 0;
}

/** Resolves once the user has sent the feedback request or has closed its drawer. */
async function proposeFeedback(opened: OpenedCandidate, subject: CandidateSubject) {
  const text: Key = 'candidate.moved.feedback';
  const args = [subject.name, subject.status];
  feedbackProposalAnalytics.ask(subject, textOf(text, ...args));
  const answer = await answerTo({
    subject,
    proposal: 'sendFeedbackRequest',
    text,
    args,
    yes: 'selectIndividuals',
  });
  if (answer !== PROCEED) return feedbackProposalAnalytics.skip(subject, answer === SKIP);
  feedbackProposalAnalytics.choose(subject);
  await opened.drawer.open('vandrel.app.candidatemanagement.drawers.candidateFeedback', {
    ...subject,
    isAfterMove: true,
  });
  await when(() => drawerIfOnTop(opened) !== undefined || !inject(DrawerManager).drawerOf(opened));
}
