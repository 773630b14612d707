import { stringType } from '@vandrel/framework/analytics';
import { applicantFacts, at, attachments, counted, hiringEvents, jobFacts, resumeText, sought, subProducts, tag } from '../analytics/rule';
import type { ToldJob } from '../posting/job-events';
import type { Application } from '../records';
import { type CandidatesShown, listContext } from './view-events';

export interface StageCount {
  name: string;
  count: number;
}
/** Where in its pages somebody stands. */
export interface PageShown {
  size: number;
  page: number;
  pages: number;
}

const since = '20210728';
const inList = (counter: string, job: ToldJob, shown: CandidatesShown) => {
  const { 127: _title, ...facts } = jobFacts(job);
  return { '05': tag(counter, since), 32: at.candidates, ...listContext(shown), ...facts };
};
const textOf = ({ page, pages }: PageShown) => `Page ${page} of ${pages}`;
const onPage = (place: PageShown) => ({ 180: place.size, 192: textOf(place) });

const inSummary = (counter: string, { title, status }: ToldJob, count: number) => ({
  '05': tag(`1940.${counter}`, '20220328', 'HRC'),
  31: subProducts.hiringAndHr,
  32: at.candidates,
  99: count,
  107: 'Candidates List',
  127: title,
  147: status,
});

/** What is done with the list of a job’s candidates. */
export const candidateListEvents = hiringEvents({
  sort: (job: ToldJob, shown: CandidatesShown) => {
    const context = inList('1941', job, shown);
    return { ...context, action: 'Sort Candidates', label: context[108] };
  },
  search: (job: ToldJob, shown: CandidatesShown, found: number) => ({
    ...inList('1942', job, shown),
    action: 'Search Candidates List',
    label: stringType(shown.search),
    65: counted(found, 'Candidates'),
  }),
  clearSearch: (job: ToldJob, shown: CandidatesShown) => ({
    ...inList('1943', job, shown),
    action: 'Clear Candidates List Search',
    122: sought(true),
  }),
  resize: (job: ToldJob, shown: CandidatesShown, place: PageShown) => ({
    ...inList('1944', job, shown),
    ...onPage(place),
    action: 'Change Pagination Limit',
    label: `Display ${place.size} Candidates Per Page`,
    34: 'Drop Down',
  }),
  turn: (job: ToldJob, shown: CandidatesShown, place: PageShown, from: number) => {
    const distance = place.page - from;
    const isJump = Math.abs(distance) !== 1;
    return {
      ...inList(isJump ? '1946' : '1945', job, shown),
      ...onPage(place),
      action: isJump ? 'Jump To Page' : `${distance > 0 ? 'Next' : 'Previous'} Page`,
      label: textOf(place),
      34: 'Button',
    };
  },
  open: (job: ToldJob, shown: CandidatesShown, place: PageShown, { applicantId, hasResume, averageRating }: Application) => ({
    ...inList('1947', job, shown),
    ...jobFacts(job),
    ...applicantFacts(applicantId),
    ...onPage(place),
    action: 'View Candidates',
    label: resumeText(hasResume).replace(':', ''),
    92: at.candidate,
    172: `${averageRating ?? 0}`,
  }),
  viewResume: (job: ToldJob, { applicantId, hasCoverLetter }: Application) => ({
    action: 'View Attachment',
    label: 'Resume',
    '05': tag('1949', since),
    32: at.candidates,
    ...jobFacts(job),
    ...applicantFacts(applicantId),
    107: 'Candidates List',
    198: attachments(true, hasCoverLetter),
  }),

  showSummary: (job: ToldJob, count: number, stages: readonly StageCount[]) => ({
    ...inSummary('1', job, count),
    action: 'Tile Load',
    label: 'Summary Tile',
    93: stages.map(({ name, count }) => `${count} ${name}`).join(', '),
  }),
  chooseStage: (job: ToldJob, count: number, stage: StageCount, before: string | undefined) => ({
    ...inSummary('2', job, count),
    action: 'Filter Candidates',
    label: `Show ${stage.name}`,
    34: 'Menu Item',
    93: counted(stage.count, 'Candidates'),
    152: job.id,
    170: stage.name,
    172: before ?? 'None',
  }),
});
