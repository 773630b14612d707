import { initials } from '@vandrel/core/person-name';
import { mapValues, partition, pickBy } from 'es-toolkit';
import { jobBoards, jobPhases, jobStates } from '../codes';
import type { BoardPost, CandidateCount, HiringLocation, HiringManager, JobPosting, JobRow, PipelineStage } from '../records';

type BoardId = keyof typeof jobBoards;
const isBoard = (id: string): id is BoardId => Object.hasOwn(jobBoards, id);

/** A board stays listed where the job has been taken off it, or is no longer. */
export const isOnBoard = ({ boards }: Pick<Partial<JobPosting>, 'boards'>, id: string): boolean =>
  (boards?.[id] ?? { selected: false }).selected !== false;

/** For a job whose place nobody knows. */
const noPlace: HiringLocation = { id: '', name: '' };

/** Phases that matter more than whether somebody can apply. */
const passing: readonly string[] = [jobPhases.draft, jobPhases.publishing, jobPhases.failed];

/** Services write it in either case. */
export const isClosed = ({ state = '' }: Pick<Partial<JobPosting>, 'state'>): boolean => state.toUpperCase() === jobStates.closed;

function statusKeyOf(posting: Partial<JobPosting>): string {
  const phase = (posting.phase ?? '').toUpperCase();
  return isClosed(posting) && !passing.includes(phase) ? jobStates.closed : phase;
}

/** Some services call them by `id` and `name`. What else stands in them is sent back as it came. */
export const managersIn = (managers: readonly (Partial<HiringManager> & { id?: string; name?: string })[] = []): HiringManager[] =>
  managers.map((one) => {
    const { ueid = one.id ?? '', displayText = one.name ?? '' } = one;
    const names = displayText.trim().split(/\s+/);
    return { ...one, ueid, displayText, initials: one.initials || initials(names[0], names.length > 1 ? names.at(-1) : '') };
  });

/** The face beside a name. */
export const avatarOf = ({ photoId, initials, ueid }: HiringManager) => ({ imageId: photoId, initials, avatarKey: ueid });

/** "New → Interview → Hired / Not selected": of the last ones everybody reaches one. */
export function stageSequenceText(stages: readonly Pick<PipelineStage, 'name' | 'isFinal'>[]): string {
  const [last, steps] = partition(stages, ({ isFinal }) => isFinal === true);
  const names = (some: readonly Pick<PipelineStage, 'name'>[]) => some.map(({ name }) => name);
  return [...names(steps), names(last).join(' / ')].filter(Boolean).join(' → ');
}

/** Copies of a job share its title: then their places tell them apart. */
export const jobLabelOf = ({ title, locationDetails: { name }, hasNamesake }: JobRow): string =>
  hasNamesake && name ? `${title} · ${name}` : title;

/** A posting as lists show it: with its place, what is left of its boards, and how many have applied. */
export function rowOf(
  posting: JobPosting,
  locations: readonly HiringLocation[],
  counts?: Readonly<Record<string, CandidateCount>>,
): JobRow {
  const { details, boards, managers, stages = [], step: _step, hiringPipelineTemplateId: _template, ...more } = posting;
  const { locationId, title = '', ...said } = details ?? {};
  const isDraft = posting.phase === jobPhases.draft;
  return {
    ...more,
    ...said,
    title,
    stages,
    managers: managersIn(managers),
    locationDetails: locations.find(({ id }) => id === locationId) ?? noPlace,
    boards: mapValues(pickBy(boards ?? {}, (_, id) => isBoard(id)) as Record<BoardId, BoardPost>, (post, id) => ({
      ...post,
      selected: isOnBoard(posting, id),
      label: jobBoards[id].label,
    })),
    status: isDraft ? posting.phase : posting.state,
    statusKey: statusKeyOf(posting),
    candidateCount: isDraft || !counts ? undefined : (counts[posting.id] ?? { total: 0, unviewed: 0 }),
  };
}
