import './copying.css';
import { useController } from '@vandrel/framework/controller';
import { tellChange } from '@vandrel/framework/eventing';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { PEOPLE } from '@vandrel/people/adding';
import { type CopyJob, copyService } from '@vandrel/people/copying';
import { observer } from 'mobx-react-lite';
import { CopyHeader } from './copy-header';
import { CopyStatus } from './copy-status';
import { ids } from './ids';
import { openCopyPage } from './open-copy-page';
import { PolledRows } from './polled-rows';
import type { Key } from './texts/en';

const pageSize = 5;

class CopyJobs {
  page = 1;
  private caid = '';
  readonly jobs = new PolledRows({
    async load(caid: string, page: number) {
      const { rows, total = rows.length } = await copyService.jobs(
        { caid },
        { page, size: pageSize },
      );
      return { rows, total };
    },
    async loadAgain(copyJobIds, caid: string) {
      const query = { copyJobIds, page: 0, size: copyJobIds.length };
      const { rows } = await copyService.jobs({ caid }, query);
      return rows;
    },
    keyOf: ({ copyJobId }) => copyJobId,
    statusOf: ({ copyJobStatus }) => copyJobStatus,
    // The copied people are now in the lists of the other company, so these load again.
    onFinished: () => tellChange(PEOPLE),
  });

  constructor() {
    observed(this);
  }

  connect({ company }: Place) {
    this.caid = company?.caid ?? '';
    this.turnTo(1);
    return this.jobs.connect();
  }

  turnTo(page: number): void {
    this.page = page;
    this.jobs.run(this.caid, page - 1);
  }

  /**
   * The number of pages. It includes the current page, so that the user can go back from a page
   * that no longer exists.
   */
  get pages(): number {
    return Math.max(Math.ceil((this.jobs.load.value?.total ?? 0) / pageSize), this.page);
  }
}

/** The page with the copy jobs of a company, and a button that starts a new one. */
export const PeopleMultiWorkerCopyOverviewApp = observer(
  function PeopleMultiWorkerCopyOverviewApp() {
    useSubappRegistration();
    const text = useText<Key>();
    const overview = useController(() => new CopyJobs());
    const { jobs, pages } = overview;
    return (
      <div className="people-copying">
        <CopyHeader
          title={text('people.copying.header.mainHeader')}
          back={{
            text: 'people.copying.header.backToCompanyDirectory',
            open: openCopyPage.directory,
          }}
        />
        <QelCard className="people-copying-new" autoId={ids.NEW}>
          <QelIcon name="document-note" />
          <div>
            <h2>{text('people.copying.newCopyContainer.title')}</h2>
            <p>{text('people.copying.newCopyContainer.description')}</p>
          </div>
          <QelButton
            kind="primary"
            text="people.copying.newCopyContainer.link"
            autoId={ids.NEW_BUTTON}
            onClick={openCopyPage.newJob}
          />
        </QelCard>
        <QelCard
          autoId={ids.JOBS}
          header="people.copying.previousCopiesContainer.header"
          description="people.copying.previousCopiesContainer.subHeader"
        >
          <QelLoad load={jobs.load} skeleton={<QelSkeleton rows={pageSize} />}>
            {() =>
              jobs.rows.length > 0 ? (
                <QelCardList>
                  {jobs.rows.map((job) => (
                    <JobRow key={job.copyJobId} job={job} />
                  ))}
                </QelCardList>
              ) : (
                <QelEmptyStateMessage
                  icon="quon-i-people-people-01"
                  title="people.copying.previousCopiesContainer.empty"
                />
              )
            }
          </QelLoad>
          {pages > 1 && <QelPaginationControls pager={overview} />}
        </QelCard>
      </div>
    );
  },
);

function JobRow({ job }: { job: CopyJob }) {
  const text = useText<Key>();
  const dates = useDates();
  const {
    sourceClientLegalName: sourceName,
    targetClientLegalName: targetName,
    createdOn,
    total,
    completed,
  } = job;
  const details = [
    dates.moment(createdOn, 'medium'),
    total !== undefined && text('people.copying.progress', completed ?? 0, total),
  ];
  return (
    <QelRow autoId={`${ids.JOB}.${job.copyJobId}`} onOpen={() => openCopyPage.job(job)}>
      <span className="people-copying-job">
        <strong>
          {sourceName && targetName && text('people.copying.jobName', sourceName, targetName)}
        </strong>
        <small>{details.filter(Boolean).join(' · ')}</small>
      </span>
      <CopyStatus status={job.copyJobStatus} />
    </QelRow>
  );
}
