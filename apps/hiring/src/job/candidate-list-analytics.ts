import { characterTypeOf } from '@vandrel/framework/analytics';
import {
  applicantDimensions,
  attachmentsText,
  countText,
  definitionId,
  hiringAnalytics,
  jobDimensions,
  pageNames,
  resumePresenceText,
  searchPresenceText,
  subProducts,
} from '../analytics/hiring-analytics';
import type { TrackedJob } from '../posting/job-analytics';
import type { JobApplication } from '../records';
import { type CandidatesShown, candidateListDimensions } from './job-view-analytics';

export interface StageCount {
  name: string;
  count: number;
}
export interface PageShown {
  size: number;
  page: number;
  pageCount: number;
}

const since = '20210728';
const inList = (counter: string, job: TrackedJob, shown: CandidatesShown) => {
  const { detail: _title, ...facts } = jobDimensions(job);
  return {
    '05': definitionId(counter, since),
    where: pageNames.candidates,
    ...candidateListDimensions(shown),
    ...facts,
  };
};
const pageText = ({ page, pageCount }: PageShown) => `Page ${page} of ${pageCount}`;
const onPage = (shownPage: PageShown) => ({ 180: shownPage.size, 192: pageText(shownPage) });

const inSummary = (counter: string, { title, status }: TrackedJob, count: number) => ({
  '05': definitionId(`1940.${counter}`, '20220328', 'HRC'),
  area: subProducts.hiringAndHr,
  where: pageNames.candidates,
  total: count,
  inside: 'Candidates List',
  detail: title,
  status,
});

export const candidateListAnalytics = hiringAnalytics({
  sort: (job: TrackedJob, shown: CandidatesShown) => {
    const context = inList('1941', job, shown);
    return { ...context, action: 'Sort Candidates', label: context[108] };
  },
  search: (job: TrackedJob, shown: CandidatesShown, found: number) => ({
    ...inList('1942', job, shown),
    action: 'Search Candidates List',
    label: characterTypeOf(shown.search),
    65: countText(found, 'Candidates'),
  }),
  clearSearch: (job: TrackedJob, shown: CandidatesShown) => ({
    ...inList('1943', job, shown),
    action: 'Clear Candidates List Search',
    searchPresence: searchPresenceText(true),
  }),
  changePageSize: (job: TrackedJob, shown: CandidatesShown, shownPage: PageShown) => ({
    ...inList('1944', job, shown),
    ...onPage(shownPage),
    action: 'Change Pagination Limit',
    label: `Display ${shownPage.size} Candidates Per Page`,
    control: 'Drop Down',
  }),
  changePage: (
    job: TrackedJob,
    shown: CandidatesShown,
    shownPage: PageShown,
    pageBefore: number,
  ) => {
    const distance = shownPage.page - pageBefore;
    const isJump = Math.abs(distance) !== 1;
    return {
      ...inList(isJump ? '1946' : '1945', job, shown),
      ...onPage(shownPage),
      action: isJump ? 'Jump To Page' : `${distance > 0 ? 'Next' : 'Previous'} Page`,
      label: pageText(shownPage),
      control: 'Button',
    };
  },
  open: (
    job: TrackedJob,
    shown: CandidatesShown,
    shownPage: PageShown,
    { applicantId, hasResume, averageRating }: JobApplication,
  ) => ({
    ...inList('1947', job, shown),
    ...jobDimensions(job),
    ...applicantDimensions(applicantId),
    ...onPage(shownPage),
    action: 'View Candidates',
    label: resumePresenceText(hasResume).replace(':', ''),
    leadsTo: pageNames.candidate,
    option: `${averageRating ?? 0}`,
  }),
  viewResume: (job: TrackedJob, { applicantId, hasCoverLetter }: JobApplication) => ({
    action: 'View Attachment',
    label: 'Resume',
    '05': definitionId('1949', since),
    where: pageNames.candidates,
    ...jobDimensions(job),
    ...applicantDimensions(applicantId),
    inside: 'Candidates List',
    198: attachmentsText({ hasResume: true, hasCoverLetter }),
  }),

  showSummary: (job: TrackedJob, count: number, stages: readonly StageCount[]) => ({
    ...inSummary('1', job, count),
    action: 'Tile Load',
    label: 'Summary Tile',
    shown: stages.map(({ name, count }) => `${count} ${name}`).join(', '),
  }),
  chooseStage: (
    job: TrackedJob,
    count: number,
    stage: StageCount,
    stageBefore: string | undefined,
  ) => ({
    ...inSummary('2', job, count),
    action: 'Filter Candidates',
    label: `Show ${stage.name}`,
    control: 'Menu Item',
    shown: countText(stage.count, 'Candidates'),
    recordId: job.id,
    controlText: stage.name,
    option: stageBefore ?? 'None',
  }),
});
