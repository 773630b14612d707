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
  return new VandrelMessage(about, `${about}.text` satisfies Key, 'INFORMATION', actions, textOf(`${about}.header`, board), title);
}

const byPhase: Readonly<Record<string, BoardPost['status']>> = {
  [jobPhases.publishing]: 'PUBLISHING',
  [jobPhases.published]: 'PUBLISHED',
};

/** Where a job is seen, beside the company’s own page for it. */
export class PostingBoards {
  constructor(private readonly job: JobController) {}

  /** How many of them the job goes to. */
  get selectedCount(): number {
    return Object.values(this.row.boards).filter(({ selected }) => selected).length;
  }
  get refused(): [id: string, board: JobRow['boards'][string]][] {
    return Object.entries(this.row.boards).filter(([, { status }]) => status === 'REFUSED');
  }
  /** Some board lacks the job, and the service doesn’t say which. */
  get isAnyMissing(): boolean {
    return this.row.phase === jobPhases.failed && !isClosed(this.row) && this.refused.length === 0;
  }
  /** Where the service says nothing of a board itself, the job tells. */
  statusOf(id: string): BoardPost['status'] {
    const { boards, phase } = this.row;
    const { selected, status } = boards[id] ?? {};
    return selected && !isClosed(this.row) ? (status ?? byPhase[phase]) : status;
  }

  async change(id: string, board: string, isOn: boolean): Promise<void> {
    // What somebody agrees to has to happen.
    if (this.job.actions.isRunning) return;
    const { selectedCount } = this;
    jobViewAnalytics.askToSwitch(isOn, board, selectedCount);
    const message = questionOf(isOn, board, this.row.title);
    const answer = await showMessage(message);
    jobViewAnalytics.switchBoard(isOn, board, selectedCount, answer);
    if (answer === 'Continue') await this.post(id, isOn);
  }
  /** Also once more, after it has refused. */
  post(boardId: string, selected = true): Promise<void> {
    const { actions, stage, id: jobPostId } = this.job;
    const at = { caid: stage.company!.caid, jobPostId };
    const isDone = (posting: JobPosting) => isOnBoard(posting, boardId) === selected && posting.boards?.[boardId]?.status !== 'REFUSED';
    return actions.run('hiring.board.failed', this.row.title, () =>
      changeJob(at, () => hiringService.postToBoard({ ...at, boardId }, { selected }), isDone),
    );
  }

  /** To all that are chosen by now. */
  publishAgain(): Promise<void> {
    const { actions, stage, id: jobPostId } = this.job;
    const at = { caid: stage.company!.caid, jobPostId };
    const publish = async () => {
      const posting = await hiringService.posting(at);
      await hiringService.publish(at, { boards: Object.keys(posting.boards ?? {}).filter((id) => isOnBoard(posting, id)) });
    };
    return actions.run('hiring.boards.failed', this.row.title, () => changeJob(at, publish, ({ phase }) => phase !== jobPhases.failed));
  }

  /** The page on which anybody can apply. */
  openPosting(): void {
    jobViewAnalytics.openPosting(this.row, this.selectedCount);
    followLink(this.row.applyUrl!);
  }

  private get row() {
    return this.job.row!;
  }
}
