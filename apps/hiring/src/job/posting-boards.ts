import { followLink } from '@vandrel/framework/follow-link';
import { translator } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { hiringService } from '../client';
import { jobPhases } from '../codes';
import { changeJob } from '../posting/job-actions';
import { isClosed, isOnBoard } from '../posting/job-record';
import type { BoardPost, JobPosting, JobRow } from '../records';
import type { Key } from '../texts/en';
import type { JobController } from './job-controller';
import { jobViewAnalytics } from './job-view-analytics';

const textOf = translator<Key>();

function questionOf(isOn: boolean, board: string, title: string): VandrelMessage {
  const about = isOn ? 'hiring.board.on' : 'hiring.board.off';
  const actions = [
    { actionId: 'Cancel', actionName: 'qel.core.label.cancel', isDefault: false },
    { actionId: 'Continue', actionName: 'qel.core.label.continue', isDefault: true },
  ];
  return new VandrelMessage(
    about,
    `${about}.text` satisfies Key,
    'INFORMATION',
    actions,
    textOf(`${about}.header`, board),
    title,
  );
}

const byPhase: Readonly<Record<string, BoardPost['status']>> = {
  [jobPhases.publishing]: 'PUBLISHING',
  [jobPhases.published]: 'PUBLISHED',
};

/** Manages the job boards of one posting. The company's own page isn't one of them. */
export class PostingBoards {
  constructor(private readonly job: JobController) {}

  get selectedCount(): number {
    return Object.values(this.row.boards).filter(({ selected }) => selected).length;
  }
  get refused(): [id: string, board: JobRow['boards'][string]][] {
    return Object.entries(this.row.boards).filter(([, { status }]) => status === 'REFUSED');
  }
  /** True if publishing has failed on some board, but the service doesn't say on which. */
  get isAnyMissing(): boolean {
    return this.row.phase === jobPhases.failed && !isClosed(this.row) && this.refused.length === 0;
  }
  /**
   * Returns the status of a board. If the service doesn't send one, it follows from the job's
   * phase.
   */
  statusOf(id: string): BoardPost['status'] {
    const { boards, phase } = this.row;
    const { selected, status } = boards[id] ?? {};
    return selected && !isClosed(this.row) ? (status ?? byPhase[phase]) : status;
  }

  async change(id: string, board: string, isOn: boolean): Promise<void> {
    // The question isn't asked while another action is running, because the answer would have no
    // effect.
    if (this.job.actions.isRunning) return;
    const { selectedCount } = this;
    jobViewAnalytics.askToSwitch(isOn, board, selectedCount);
    const message = questionOf(isOn, board, this.row.title);
    const answer = await showMessage(message);
    jobViewAnalytics.switchBoard(isOn, board, selectedCount, answer);
    if (answer === 'Continue') await this.post(id, isOn);
  }
  /** Posts the job to a board or removes it. Also used to retry after the board has refused it. */
  post(boardId: string, selected = true): Promise<void> {
    const { actions, stage, id: jobPostId } = this.job;
    const at = { caid: stage.company!.caid, jobPostId };
    const isDone = (posting: JobPosting) =>
      isOnBoard(posting, boardId) === selected && posting.boards?.[boardId]?.status !== 'REFUSED';
    return actions.run('hiring.board.failed', this.row.title, () =>
      changeJob(at, () => hiringService.postToBoard({ ...at, boardId }, { selected }), isDone),
    );
  }

  /** Publishes the job again on all boards that are currently selected. */
  publishAgain(): Promise<void> {
    const { actions, stage, id: jobPostId } = this.job;
    const at = { caid: stage.company!.caid, jobPostId };
    const publish = async () => {
      const posting = await hiringService.posting(at);
      await hiringService.publish(at, {
        boards: Object.keys(posting.boards ?? {}).filter((id) => isOnBoard(posting, id)),
      });
    };
    return actions.run('hiring.boards.failed', this.row.title, () =>
      changeJob(at, publish, ({ phase }) => phase !== jobPhases.failed),
    );
  }

  /** Opens the public page on which people can apply. */
  openPosting(): void {
    jobViewAnalytics.openPosting(this.row, this.selectedCount);
    followLink(this.row.applyUrl!);
  }

  private get row() {
    return this.job.row!;
  }
}
