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
const isBoard = (id: string): id is BoardId => Object.hasOwn(jobBoards, id);

/**
 * True if the job is posted to a board. Boards stay in the list after the job was removed from
 * them, with `selected` as false.
 */
export const isOnBoard = ({ boards }: Pick<Partial<JobPosting>, 'boards'>, id: string): boolean =>
  (boards?.[id] ?? { selected: false }).selected !== false;

/** Used if the location is unknown. */
const noPlace: HiringLocation = { id: '', name: '' };

/** In these phases, the phase is shown as the status, even if the job is closed. */
const passing: readonly string[] = [jobPhases.draft, jobPhases.publishing, jobPhases.failed];

/** Services send the state in upper or lower case. */
export const isClosed = ({ state = '' }: Pick<Partial<JobPosting>, 'state'>): boolean =>
  state.toUpperCase() === jobStates.closed;

function statusKeyOf(posting: Partial<JobPosting>): string {
  const phase = (posting.phase ?? '').toUpperCase();
  return isClosed(posting) && !passing.includes(phase) ? jobStates.closed : phase;
}

/**
 * Some services use `id` and `name` for these fields. All other fields are kept, because they are
 * sent back.
 */
export const managersIn = (
  managers: readonly (Partial<HiringManager> & { id?: string; name?: string })[] = [],
): HiringManager[] =>
  managers.map((one) => {
    const { ueid = one.id ?? '', displayText = one.name ?? '' } = one;
    const names = displayText.trim().split(/\s+/);
    return {
      ...one,
      ueid,
      displayText,
      initials: one.initials || initials(names[0], names.length > 1 ? names.at(-1) : ''),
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
  const [last, steps] = partition(stages, ({ isFinal }) => isFinal === true);
  const names = (some: readonly Pick<PipelineStage, 'name'>[]) => some.map(({ name }) => name);
  return [...names(steps), names(last).join(' / ')].filter(Boolean).join(' → ');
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
    boards,
    managers,
    stages = [],
    step: _step,
    hiringPipelineTemplateId: _template,
    ...more
  } = posting;
  const { locationId, title = '', ...said } = details ?? {};
  const isDraft = posting.phase === jobPhases.draft;
  return {
    ...more,
    ...said,
    title,
    stages,
    managers: managersIn(managers),
    locationDetails: locations.find(({ id }) => id === locationId) ?? noPlace,
    boards: mapValues(
      pickBy(boards ?? {}, (_, id) => isBoard(id)) as Record<BoardId, BoardPost>,
      (post, id) => ({
        ...post,
        selected: isOnBoard(posting, id),
        label: jobBoards[id].label,
      }),
    ),
    status: isDraft ? posting.phase : posting.state,
    statusKey: statusKeyOf(posting),
    candidateCount:
      isDraft || !counts ? undefined : (counts[posting.id] ?? { total: 0, unviewed: 0 }),
  };
}
