import './jobs.css';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { broadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import type { Place } from '@vandrel/framework/place';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { observer } from 'mobx-react-lite';
import {
  activeJobsText,
  boardPage,
  canConnectJobBoard,
  hasHiringPartner,
  type JobBoardStatus,
  loadJobBoardStatus,
} from './board';
import { hiringPartnerAppId } from './codes';
import { connectBoard } from './connect-dialog';
import { disconnectBoard } from './disconnect';
import type { HostedViewProps } from './hosted';
import { jobBoardAnalytics, jobTimings } from './job-board-analytics';
import { ConnectJobBoard } from './job-board-blocked';
import { JOBS_CHANGED, jobBoardService } from './job-board-service';
import { SeenJobs } from './seen-jobs';
import type { Key } from './texts/en';

const openPartner = (from: string) => openAppWithTrail(from, { app: hiringPartnerAppId });

const openJobForm = () => {
  openDrawer('vandrel.app.humanresources.drawers.pjPostingJobDrawer', {});
  jobBoardAnalytics.add();
};

/**
 * In milliseconds. The status is refreshed, because the user may accept the terms on the job
 * board's website after they have closed the dialog here.
 */
const refreshAfter = 60_000;

class JobBoardController {
  company: ClientSelectionItem | undefined = undefined;
  readonly board = new RefreshingLoad(
    (company: ClientSelectionItem) => loadJobBoardStatus(company),
    refreshAfter,
    { follows: JOBS_CHANGED },
  );

  connect({ company }: Place) {
    this.company = company;
    jobTimings.endTile();
    return company && this.board.start(company);
  }
}

class PostingController {
  readonly posting = new Action((company: ClientSelectionItem) => this.post(company));
  private readonly calls = latestCallGuard();

  connect() {
    return this.calls.end;
  }

  private async post(company: ClientSelectionItem) {
    // A colleague may have disconnected the company in the meantime.
    const isConnected = await this.calls.take(jobBoardService.isConnected(company.caid));
    // The user has switched to another company, and the job would be posted there.
    if (isConnected === OVERTAKEN) return;
    if (isConnected) {
      openJobForm();
      return;
    }
    const canConnect = canConnectJobBoard(company) && boardPage('connect') !== '';
    if (!canConnect) {
      // The card loads again, and says what to do.
      broadcast(JOBS_CHANGED);
      return;
    }
    const isConnectedNow = await connectBoard(company.caid);
    if (isConnectedNow) openJobForm();
  }
}

/**
 * Shows the number of jobs on the HR dashboard, with links to them. Only for companies that post
 * jobs.
 */
export const JobBoardCard = observer(function JobBoardCard({
  open,
}: Pick<HostedViewProps, 'open'>) {
  const { board, company } = useController(() => new JobBoardController());
  const { load } = board;
  // Nothing is shown while loading, because most companies have no jobs here and the card would
  // disappear again.
  if (!load.value && load.state !== 'failed') return null;
  return (
    <QelCard header="jobs.board" autoId="vandrel.app.humanresources.tile.hiring">
      <QelLoad load={load}>
        {(status) =>
          status && (
            <JobBoardSummary
              title="vandrel.app.humanresources.title"
              board={status}
              company={company!}
              openJobs={() => open('pjPostedJobsView')}
            />
          )
        }
      </QelLoad>
    </QelCard>
  );
});

interface JobBoardSummaryProps {
  /** The name of the current page, for the link back to it. */
  title: string;
  board: JobBoardStatus;
  company: ClientSelectionItem;
  openJobs(): unknown;
}

/** Shows how many jobs are posted. If the company isn't connected yet, shows what to do first. */
export const JobBoardSummary = observer(function JobBoardSummary({
  title,
  board,
  company,
  openJobs,
}: JobBoardSummaryProps) {
  const { connection } = board;
  const text = useText<Key>();
  const { posting } = useController(() => new PostingController());
  if (hasHiringPartner(company)) {
    if (connection === 'none' && !canConnectJobBoard(company))
      return <p>{text('jobs.connect.ask')}</p>;
    return (
      <div className="jobs-note">
        <p>{text('jobs.partner.text')}</p>
        <QelButton kind="primary" text="jobs.partner.open" onClick={() => openPartner(title)} />
      </div>
    );
  }
  if (connection !== 'active')
    return <ConnectJobBoard isExpired={connection === 'expired'} onConnected={openJobForm} />;
  const count = activeJobsText(board);
  const openAll = async () => {
    // Removes the remembered jobs, so that the list loads the current ones.
    inject(SeenJobs).forget();
    await openJobs();
    jobBoardAnalytics.openJobs(count, text('jobs.all'));
  };
  const recent = boardPage('recent');
  const manage = async () => {
    await openOutside(recent, '_system');
    jobBoardAnalytics.manageFromTile(recent);
  };
  return (
    <>
      <KeyFigures>
        <KeyFigure label="jobs.active">{count}</KeyFigure>
      </KeyFigures>
      <div className="jobs-buttons">
        <QelButton
          kind="primary"
          text="jobs.post"
          loading={posting.isRunning}
          onClick={() => void posting.run(company)}
        />
        <QelButton text="jobs.all" onClick={() => void openAll()} />
      </div>
      <div className="jobs-quiet">
        {recent && (
          <QelButton
            kind="tertiary"
            icon="link-out"
            text="jobs.manage"
            onClick={() => void manage()}
          />
        )}
        {canConnectJobBoard(company) && (
          <QelButton
            kind="tertiary"
            text="jobs.disconnect"
            onClick={() => void disconnectBoard(company.caid)}
          />
        )}
      </div>
    </>
  );
});
