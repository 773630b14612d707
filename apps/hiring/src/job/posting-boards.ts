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
  const key = isOn ? 'hiring.board.on' : 'hiring.board.off';
  const actions = [
    { actionId: 'Cancel', actionName: 'qel.core.label.cancel', isDefault: false },
    { actionId: 'Continue', actionName: 'qel.core.label.continue', isDefault: true },
  ];
  return new VandrelMessage(
    key,
    `${key}.text` satisfies Key,
    'INFORMATION',
    actions,
    textOf(`${key}.header`, board),
    title,
  );
}

const statusByPhase: Readonly<Record<string, BoardPost['status']>> = {
  [jobPhases.publishing]: 'PUBLISHING',
  [jobPhases.published]: 'PUBLISHED',
};

/** Manages the job boards of one posting. The company's own page isn't one of them. */
export class PostingBoards {
  constructor(private readonly job: JobController) {}

  get selectedCount(): number {
    return Object.values(this.row.boards).filter(({ selected }) => selected).length;
  }
  get refusedBoards(): [id: string, board: JobRow['boards'][string]][] {
    return Object.entries(this.row.boards).filter(([, { status }]) => status === 'REFUSED');
  }
  /** True if publishing has failed on some board, but the service doesn't say on which. */
  get isAnyMissing(): boolean {
    return (
      this.row.phase === jobPhases.failed && !isClosed(this.row) && this.refusedBoards.length === 0
    );
  }
  /**
   * Returns the status of a board. If the service doesn't send one, it follows from the job's
   * phase.
   */
  statusOf(id: string): BoardPost['status'] {
    const { boards, phase } = this.row;
    const { selected, status } = boards[id] ?? {};
    const isPosted = selected && !isClosed(this.row);
    return status ?? (isPosted ? statusByPhase[phase] : undefined);
  }

  async change(id: string, board: string, isOn: boolean): Promise<void> {
    // The question isn't asked while another action is running, because the answer would have no
    // effect.
    if (this.job.actions.isRunning) return;
    const { selectedCount } = this;
    jobViewAnalytics.askToSwitch(isOn, board, selectedCount);
    const answer = await showMessage(questionOf(isOn, board, this.row.title));
    jobViewAnalytics.switchBoard(isOn, board, selectedCount, answer);
    if (answer === 'Continue') await this.post(id, isOn);
  }
  /** Posts the job to a board or removes it. Also used to retry after the board has refused it. */
  post(boardId: string, selected = true): Promise<void> {
    const { key } = this;
    const send = () => hiringService.postToBoard({ ...key, boardId }, { selected });
    const isDone = (posting: JobPosting) =>
      isOnBoard(posting, boardId) === selected && posting.boards?.[boardId]?.status !== 'REFUSED';
    return this.job.actions.run({
      failedHeader: 'hiring.board.failed',
      jobTitle: this.row.title,
      work: () => changeJob(key, send, isDone),
    });
  }

  /** Publishes the job again on all boards that are currently selected. */
  publishAgain(): Promise<void> {
    const { key } = this;
    const publish = async () => {
      const posting = await hiringService.posting(key);
      const boards = Object.keys(posting.boards ?? {}).filter((id) => isOnBoard(posting, id));
      await hiringService.publish(key, { boards });
    };
    return this.job.actions.run({
      failedHeader: 'hiring.boards.failed',
      jobTitle: this.row.title,
      work: () => changeJob(key, publish, ({ phase }) => phase !== jobPhases.failed),
    });
  }

  /** Opens the public page on which people can apply. */
  openPosting(): void {
    jobViewAnalytics.openPosting(this.row, this.selectedCount);
    followLink(this.row.applyUrl!);
  }

  private get row() {
    return this.job.row!;
  }
  private get key() {
    return { caid: this.job.stage.company!.caid, jobPostId: this.job.id };
  }
}
