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
import { offersOf } from '../offers/offers';
import type { Key } from '../texts/en';
import { drawerIfOnTop } from './drawer-if-on-top';
import { feedbackProposalAnalytics } from './feedback-proposal-analytics';
import type { OpenedCandidate } from './opened-candidate';
import { type CandidateSubject, keyOf } from './subject';

const textOf = translator<Key>();

const SKIP = 'SKIP';
const PROCEED = 'PROCEED';
type Proposal = 'sendFeedbackRequest' | 'sendOffer';

/**
 * The questions that the user has skipped, by job. Without this, they would have to skip them for
 * every applicant. Both actions are always available in the drawer.
 */
class Skipped extends Set<string> {}
const skipOf = (about: Proposal, { jobPostId }: CandidateSubject) => `${about} ${jobPostId}`;

/** Returns undefined if the user closes the question without an answer. */
async function answerTo(
  subject: CandidateSubject,
  about: Proposal,
  yes: 'selectIndividuals' | 'continue',
  text: Key,
  args: string[],
) {
  const key = `vandrel.app.candidatemanagement.messages.${about}`;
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
  if (answer === SKIP) inject(Skipped).add(skipOf(about, subject));
  return answer;
}

/**
 * Suggests the next step after the user has moved a candidate forward: first to ask colleagues for
 * feedback, then to send an offer.
 */
export async function proposeNext(opened: OpenedCandidate, former: string): Promise<void> {
  const { subject, posting } = opened;
  const stages = posting.value?.stages ?? [];
  const steps = stages.filter(({ isFinal }) => !isFinal);
  const stage = steps.find(({ name }) => name === subject.status);
  if (!stage || stages.findIndex(({ name }) => name === former) > stages.indexOf(stage)) return;
  const isHere = () => {
    if (!drawerIfOnTop(opened)) return false;
    const { applicationId, status } = opened.subject;
    return applicationId === subject.applicationId && status === subject.status;
  };
  const isWanted = (about: Proposal) => !inject(Skipped).has(skipOf(about, subject));
  if (
    isWanted('sendFeedbackRequest') &&
    !asksItself(stage) &&
    (await isNobodyAsked(subject)) &&
    isHere()
  )
    await proposeFeedback(opened, subject);
  if (
    !isWanted('sendOffer') ||
    !opened.rights.hire ||
    stage !== steps.at(-1) ||
    (await offersOf(subject)).length > 0 ||
    !isHere()
  )
    return;
  const answer = await answerTo(subject, 'sendOffer', 'continue', 'candidate.moved.offer', [
    subject.name,
    stage.name,
  ]);
  if (answer === PROCEED) await opened.openOffer();
}

const asksItself = ({ actions = [] }: PipelineStage) =>
  actions.some(({ type }) => type === actionTypes.askFeedback);
const isNobodyAsked = (subject: CandidateSubject) =>
  candidateService
    .feedback(keyOf(subject))
    .then((all) => all.length === 0)
    .catch(logAndSwallow('An offer can be proposed all the same.'));

/** Resolves once the user has sent the feedback request or has closed its drawer. */
async function proposeFeedback(opened: OpenedCandidate, subject: CandidateSubject) {
  const text: Key = 'candidate.moved.feedback';
  const args = [subject.name, subject.status];
  feedbackProposalAnalytics.ask(subject, textOf(text, ...args));
  const answer = await answerTo(subject, 'sendFeedbackRequest', 'selectIndividuals', text, args);
  if (answer !== PROCEED) return feedbackProposalAnalytics.skip(subject, answer === SKIP);
  feedbackProposalAnalytics.choose(subject);
  await opened.drawer.open('vandrel.app.candidatemanagement.drawers.candidateFeedback', {
    ...subject,
    isAfterMove: true,
  });
  await when(() => drawerIfOnTop(opened) !== undefined || !inject(DrawerManager).drawerOf(opened));
}
