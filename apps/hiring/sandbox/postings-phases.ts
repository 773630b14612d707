import { mapValues } from 'es-toolkit';
import { jobBoards, jobPhases, jobStates } from '../src/codes';
import type { BoardPost, HiringManager, JobPosting } from '../src/records';

/**
 * How long it takes until the company's own page and each board show a posting, in milliseconds.
 */
const pageTakes = 3000;
const boardTakes: Readonly<Record<string, number>> = {
  INDEED: 4000,
  ZIPRECRUITER: 5000,
  LINKEDIN: 6000,
};
/** This board refuses each posting the first time. */
const refusingBoard = 'ZIPRECRUITER';

export interface KeptBoard {
  selected: boolean;
  /** How often the posting was sent to this board, and when it was sent last. */
  tries: number;
  askedAt?: number;
}
export interface KeptPosting
  extends Omit<JobPosting, 'phase' | 'applyUrl' | 'boards' | 'managers'> {
  managers: HiringManager[];
  boards: Record<string, KeptBoard>;
  publishedAt?: number;
  /** When the next applicant comes, and how many have come since the sandbox started. */
  nextApplicantAt?: number;
  newApplicantCount: number;
  jobTarget?: { isEasyApply: boolean };
}

export const isPublic = ({ publishedAt = Infinity }: KeptPosting, now: number): boolean =>
  now >= publishedAt + pageTakes;

export const isRefused = (id: string, { tries }: KeptBoard): boolean =>
  id === refusingBoard && tries === 1;

/** No board shows a closed posting. */
export const boardsOf = (
  { boards, publishedAt, state }: KeptPosting,
  now: number,
): Record<string, Omit<BoardPost, 'reason'>> =>
  mapValues(boards, (board, id) => {
    const { selected, askedAt } = board;
    const isShown = selected && publishedAt !== undefined && state !== jobStates.closed;
    if (!isShown || askedAt === undefined) return { selected };
    if (now < askedAt + (boardTakes[id] ?? pageTakes)) return { selected, status: 'PUBLISHING' };
    return { selected, status: isRefused(id, board) ? 'REFUSED' : 'PUBLISHED' };
  });

export function phaseOf(posting: KeptPosting, now: number): string {
  if (posting.publishedAt === undefined) return jobPhases.draft;
  const statuses = Object.values(boardsOf(posting, now)).map(({ status }) => status);
  if (!isPublic(posting, now) || statuses.includes('PUBLISHING')) return jobPhases.publishing;
  return statuses.includes('REFUSED') ? jobPhases.failed : jobPhases.published;
}

/** The boards that the page offers. A change doesn't affect others. */
export const offeredBoardIds = Object.keys(jobBoards);
export function setSelectedBoards(posting: KeptPosting, boards: readonly string[]): void {
  for (const id of offeredBoardIds) setBoardSelection(posting, id, boards.includes(id));
}
export function setBoardSelection({ boards }: KeptPosting, id: string, selected: boolean): void {
  const board = boards[id];
  if (board ? board.selected !== selected : selected)
    boards[id] = { selected, tries: board?.tries ?? 0 };
}
/** Sends the posting to all selected boards that don't show it yet. */
export function sendToBoards(posting: KeptPosting, now: number): void {
  if (posting.publishedAt === undefined) return;
  const statuses = boardsOf(posting, now);
  for (const [id, board] of Object.entries(posting.boards)) {
    const hasIt = board.askedAt !== undefined && statuses[id]?.status !== 'REFUSED';
    if (!board.selected || hasIt) continue;
    board.askedAt = now;
    board.tries += 1;
  }
}
