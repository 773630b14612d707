import { initials } from '@vandrel/core/person-name';
import { mapValues, partition, pickBy } from 'es-toolkit';
import { jobBoards, jobPhases, jobStates } from '../codes';
import type {
  BoardPost,
  CandidateCount,
  HiringLocation,
  HiringManager,
  JobPosting,
  JobRow,
  PipelineStage,
} from '../records';

type BoardId = keyof typeof jobBoards;
const isKnownBoard = (id: string): id is BoardId => Object.hasOwn(jobBoards, id);

/**
 * True if the job is posted to a board. Boards stay in the list after the job was removed from
 * them, with `selected` as false.
 */
export function isOnBoard({ boards }: Pick<Partial<JobPosting>, 'boards'>, id: string): boolean {
  const post = boards?.[id];
  return post ? post.selected !== false : false;
}

/** The boards of a posting that the page offers. */
function knownBoardsOf(posting: JobPosting): JobRow['boards'] {
  const posts = pickBy(posting.boards ?? {}, (_, id) => isKnownBoard(id));
  return mapValues(posts as Record<BoardId, BoardPost>, (post, id) => ({
    ...post,
    selected: isOnBoard(posting, id),
    label: jobBoards[id].label,
  }));
}

const unknownLocation: HiringLocation = { id: '', name: '' };

/** In these phases, the phase is shown as the status, even if the job is closed. */
const phasesShownAsStatus: readonly string[] = [
  jobPhases.draft,
  jobPhases.publishing,
  jobPhases.failed,
];

/** Services send the state in upper or lower case. */
export const isClosed = ({ state = '' }: Pick<Partial<JobPosting>, 'state'>): boolean =>
  state.toUpperCase() === jobStates.closed;

function statusKeyOf(posting: Partial<JobPosting>): string {
  const phase = (posting.phase ?? '').toUpperCase();
  if (phasesShownAsStatus.includes(phase)) return phase;
  return isClosed(posting) ? jobStates.closed : phase;
}

/**
 * Some services use `id` and `name` for these fields. All other fields are kept, because they are
 * sent back.
 */
export const managersIn = (
  managers: readonly (Partial<HiringManager> & { id?: string; name?: string })[] = [],
): HiringManager[] =>
  managers.map((manager) => {
    const { ueid = manager.id ?? '', displayText = manager.name ?? '' } = manager;
    const [firstName, ...otherNames] = displayText.trim().split(/\s+/);
    return {
      ...manager,
      ueid,
      displayText,
      initials: manager.initials || initials(firstName, otherNames.at(-1)),
    };
  });

export const avatarOf = ({ photoId, initials, ueid }: HiringManager) => ({
  imageId: photoId,
  initials,
  avatarKey: ueid,
});

/**
 * Returns a text like "New → Interview → Hired / Not selected". The final stages come last, because
 * each applicant reaches only one of them.
 */
export function stageSequenceText(
  stages: readonly Pick<PipelineStage, 'name' | 'isFinal'>[],
): string {
  const [finalStages, steps] = partition(stages, ({ isFinal }) => isFinal === true);
  const stepNames = steps.map(({ name }) => name);
  const finalNames = finalStages.map(({ name }) => name).join(' / ');
  return [...stepNames, finalNames].filter(Boolean).join(' → ');
}

/** Returns the title of a job. If several jobs have the same title, the location is added. */
export const jobLabelOf = ({ title, locationDetails: { name }, hasNamesake }: JobRow): string =>
  hasNamesake && name ? `${title} · ${name}` : title;

/**
 * Returns a posting as a row of the list, with its location, its known boards and the number of
 * applicants.
 */
export function rowOf(
  posting: JobPosting,
  locations: readonly HiringLocation[],
  counts?: Readonly<Record<string, CandidateCount>>,
): JobRow {
  const {
    details,
    boards: _boards,
    managers,
    stages = [],
    step: _step,
    hiringPipelineTemplateId: _template,
    ...otherFields
  } = posting;
  const { locationId, title = '', ...otherDetails } = details ?? {};
  const isDraft = posting.phase === jobPhases.draft;
  const hasCount = !isDraft && counts !== undefined;
  return {
    ...otherFields,
    ...otherDetails,
    title,
    stages,
    managers: managersIn(managers),
    locationDetails: locations.find(({ id }) => id === locationId) ?? unknownLocation,
    boards: knownBoardsOf(posting),
    status: isDraft ? posting.phase : posting.state,
    statusKey: statusKeyOf(posting),
    candidateCount: hasCount ? (counts[posting.id] ?? { total: 0, unviewed: 0 }) : undefined,
  };
}
