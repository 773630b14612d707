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
  return { '05': tag(counter, since), where: at.candidates, ...listContext(shown), ...facts };
};
const textOf = ({ page, pages }: PageShown) => `Page ${page} of ${pages}`;
const onPage = (place: PageShown) => ({ 180: place.size, 192: textOf(place) });

const inSummary = (counter: string, { title, status }: ToldJob, count: number) => ({
  '05': tag(`1940.${counter}`, '20220328', 'HRC'),
  area: subProducts.hiringAndHr,
  where: at.candidates,
  total: count,
  inside: 'Candidates List',
  127: title,
  status,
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
    control: 'Drop Down',
  }),
  turn: (job: ToldJob, shown: CandidatesShown, place: PageShown, from: number) => {
    const distance = place.page - from;
    const isJump = Math.abs(distance) !== 1;
    return {
      ...inList(isJump ? '1946' : '1945', job, shown),
      ...onPage(place),
      action: isJump ? 'Jump To Page' : `${distance > 0 ? 'Next' : 'Previous'} Page`,
      label: textOf(place),
      control: 'Button',
    };
  },
  open: (job: ToldJob, shown: CandidatesShown, place: PageShown, { applicantId, hasResume, averageRating }: Application) => ({
    ...inList('1947', job, shown),
    ...jobFacts(job),
    ...applicantFacts(applicantId),
    ...onPage(place),
    action: 'View Candidates',
    label: resumeText(hasResume).replace(':', ''),
    leadsTo: at.candidate,
    172: `${averageRating ?? 0}`,
  }),
  viewResume: (job: ToldJob, { applicantId, hasCoverLetter }: Application) => ({
    action: 'View Attachment',
    label: 'Resume',
    '05': tag('1949', since),
    where: at.candidates,
    ...jobFacts(job),
    ...applicantFacts(applicantId),
    inside: 'Candidates List',
    198: attachments(true, hasCoverLetter),
  }),

  showSummary: (job: ToldJob, count: number, stages: readonly StageCount[]) => ({
    ...inSummary('1', job, count),
    action: 'Tile Load',
    label: 'Summary Tile',
    shown: stages.map(({ name, count }) => `${count} ${name}`).join(', '),
  }),
  chooseStage: (job: ToldJob, count: number, stage: StageCount, before: string | undefined) => ({
    ...inSummary('2', job, count),
    action: 'Filter Candidates',
    label: `Show ${stage.name}`,
    control: 'Menu Item',
    shown: counted(stage.count, 'Candidates'),
    152: job.id,
    controlText: stage.name,
    172: before ?? 'None',
  }),
});
