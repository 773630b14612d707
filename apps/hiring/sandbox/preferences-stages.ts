import { refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { isPlainObject, uniq } from 'es-toolkit';
import { actionTriggers, actionTypes } from '../src/codes';
import type { PipelineStage, StageAction } from '../src/records';
import { isOneOf } from './jobs-input';
import type { PostingBook } from './postings-book';
import { type Fault, faultsOf, refuseWith } from './postings-input';
import type { KeptPosting } from './postings-phases';

const longest = { name: 100, text: 5000 };

const isAction = (one: Partial<StageAction>) =>
  isPlainObject(one) &&
  isOneOf(actionTriggers, one.trigger) &&
  isOneOf(actionTypes, one.type) &&
  Array.isArray(one.recipients) &&
  one.recipients.every((id) => typeof id === 'string');
const isStage = (one: Partial<PipelineStage>) =>
  isPlainObject(one) &&
  typeof one.id === 'string' &&
  one.id !== '' &&
  typeof one.name === 'string' &&
  Array.isArray(one.actions) &&
  one.actions.every(isAction);

/** Returns the stages as they are saved, or undefined if they can't come from the page. */
export function stagesIn(sent: unknown): PipelineStage[] | undefined {
  if (!Array.isArray(sent) || !sent.every(isStage)) return undefined;
  const stages = sent as PipelineStage[];
  if (uniq(stages.map(({ id }) => id)).length < stages.length) return undefined;
  return stages.map(({ id, name, isFinal, isHired, actions }) => ({
    id,
    name: name.trim(),
    isFinal: isFinal === true,
    isHired: isHired === true,
    actions: actions.map(({ id: actionId, trigger, type, recipients, text }) => ({
      ...(actionId && { id: actionId }),
      trigger,
      type,
      recipients: type === actionTypes.askFeedback ? uniq(recipients) : [],
      ...(text && { text: `${text}` }),
    })),
  }));
}

const recipientsOf = (stages: readonly PipelineStage[]) =>
  stages.flatMap(({ actions }) => actions.flatMap(({ recipients }) => recipients));

/** True if the final stages come last. At least two are needed, and only one can be for hires. */
function isInOrder(stages: readonly PipelineStage[]): boolean {
  const firstFinalIndex = stages.findIndex(({ isFinal }) => isFinal);
  const finalStages = stages.slice(firstFinalIndex);
  const hiredStages = stages.filter(({ isHired }) => isHired);
  return (
    firstFinalIndex > 0 &&
    finalStages.length > 1 &&
    finalStages.every(({ isFinal }) => isFinal) &&
    hiredStages.length < 2 &&
    hiredStages.every(({ isFinal }) => isFinal)
  );
}

/** Colleagues who were in an action before can stay, even if they have left the company. */
export function stageFaults(
  stages: readonly PipelineStage[],
  former: readonly PipelineStage[],
  book: PostingBook,
): Fault[] {
  const names = stages.map(({ name }) => name.toLowerCase());
  const known = new Set([...recipientsOf(former), ...book.managers.map(({ ueid }) => ueid)]);
  const actions = stages.flatMap(({ name, actions }) =>
    actions.map((action) => ({ ...action, stage: name })),
  );
  const isAskingNobody = ({ type, recipients }: StageAction) =>
    type === actionTypes.askFeedback &&
    (recipients.length === 0 || !recipients.every((id) => known.has(id)));
  const asking = actions.find(isAskingNobody);
  const isTooLong = actions.some(({ text = '' }) => text.length > longest.text);
  return faultsOf([
    [!isInOrder(stages), 'stages', 'HIRE503'],
    [names.includes('') || uniq(names).length < names.length, 'stages', 'HIRE502'],
    [names.some((name) => name.length > longest.name), 'stages', 'HIRE500', longest.name],
    [asking, 'stages', 'HIRE504', asking?.stage],
    [isTooLong, 'stages', 'HIRE500', longest.text],
  ]);
}

/** Saves the stages of one posting. Its applicants stay in their stages. */
export function saveStages(asked: SandboxRequest<'postings'>, posting: KeptPosting): void {
  const { book, body } = asked;
  const stages =
    stagesIn(body?.stages) ??
    refuse(400, { reason: 'See `PostingStages` in `apps/hiring/src/preferences/records`.' });
  const remainingIds = new Set(stages.map(({ id }) => id));
  const applicationWithoutStage = book
    .applicationsOf(posting)
    .find(({ stage }) => !remainingIds.has(stage.id));
  const deletedStage = applicationWithoutStage?.stage;
  const faults = [
    ...faultsOf([[deletedStage, 'stages', 'HIRE505', deletedStage?.name]]),
    ...stageFaults(stages, posting.stages, book),
  ];
  if (faults.length > 0) refuseWith(faults, asked);
  book.changeStages(posting, stages);
}
