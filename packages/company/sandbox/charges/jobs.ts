import { awkwardNames } from '@vandrel/sandbox/units';
import type { Company } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import type { CompanyJob, JobSegment } from '../../src/records/records';
import { inDays, longAgo } from '../places/places';
import { type FieldFault, type JobOrAssignmentChoices, overlap } from './charges';
import { JobOrAssignmentRegister } from './register';

export type JobFault = FieldFault<keyof CompanyJob>;

export const segmentColumns: readonly { segment: JobSegment; name: string }[] = [
  { segment: 'segmentOne', name: 'Job number' },
  { segment: 'segmentTwo', name: 'Job name' },
  { segment: 'segmentThree', name: 'Change order' },
];
const nameOfJob = (job: CompanyJob) =>
  segmentColumns.flatMap(({ segment }) => job[segment] ?? []).join(' ');
const hasSameName = (one: CompanyJob, other: CompanyJob) =>
  segmentColumns.every(({ segment }) => one[segment] === other[segment]);

const sites =
  'Harbor View,Mill Creek,Orchard Row,Station Square,North Pier,Elm Court,Granary,Quarry Lane'.split(
    ',',
  );
const phases = 'Framing,Roofing,Masonry,Plumbing,Wiring,Plastering,Painting,Site work'.split(',');
const changeOrderCount = 8;

/**
 * Creates two thousand jobs. The first ones have change orders, which differ from them only in the
 * last segment.
 */
function firstJobs(company: Company): CompanyJob[] {
  const usual = range(1996 - changeOrderCount).map((index): CompanyJob => {
    const site = sites[index % sites.length];
    const building = Math.floor(index / 64) + 1;
    const phase = phases[Math.floor(index / 8) % phases.length];
    return {
      segmentOne: `${1001 + index}`,
      segmentTwo: `${site} ${building}, ${phase}`,
      startDate: index % 100 === 57 ? inDays(company, 20) : longAgo,
      ...(index % 40 === 11 && { endDate: inDays(company, -90) }),
      // These jobs are taxed in another state than the company.
      ...(index % 9 === 8 && { taxStates: { stateType: { id: 'NEW_JERSEY' } } }),
    };
  });
  const changeOrders = usual
    .slice(0, changeOrderCount)
    .map((job, index): CompanyJob => ({ ...job, segmentThree: `Change order ${(index % 3) + 1}` }));
  const awkwardlyNamed = awkwardNames.map((name, index) => ({
    segmentOne: `${2997 + index}`,
    segmentTwo: name,
    startDate: longAgo,
  }));
  return [...usual, ...changeOrders, ...awkwardlyNamed];
}

export class Jobs extends JobOrAssignmentRegister<CompanyJob> {
  constructor(
    company: Company,
    private readonly jobOrAssignmentChoices: JobOrAssignmentChoices,
  ) {
    super('J', nameOfJob);
    if (!company.products.includes('JOB_COSTING')) return;
    for (const job of firstJobs(company)) this.keep(job);
  }

  /**
   * Returns the job as it would be saved, and everything that is wrong with it. A job in `others`
   * with the same name is an error, too.
   */
  read(
    sent: CompanyJob,
    others: readonly CompanyJob[] = [],
  ): { job: CompanyJob; faults: JobFault[] } {
    const { fields, faults: fieldFaults } = this.jobOrAssignmentChoices.read(sent);
    const faults: JobFault[] = [...fieldFaults];
    const segments = segmentColumns
      .map(({ segment }) => [segment, sent[segment]?.trim()] as const)
      .filter(([, text]) => text);
    const { primaryId } = sent;
    const job: CompanyJob = {
      ...(primaryId && { primaryId }),
      ...Object.fromEntries(segments),
      ...fields,
    };
    if (primaryId && !this.find(primaryId))
      return { job, faults: [{ refusal: { id: 'GONE202' } }] };
    const name = nameOfJob(job);
    if (!name) faults.unshift({ field: 'segmentOne', refusal: { id: 'JOB206' } });
    else if (others.some((one) => hasSameName(one, job) && overlap(one, job)))
      faults.unshift({ field: 'segmentOne', refusal: { id: 'JOB207', args: [name] } });
    return { job, faults };
  }

  save(sent: CompanyJob): { job: CompanyJob; faults: JobFault[] } {
    const existing = this.find(sent.primaryId);
    if (existing && sent.deleted && sent.endDate)
      return { job: this.end(existing, sent.endDate), faults: [] };
    const { job, faults } = this.read(sent);
    return { job: faults.length > 0 ? job : this.keep(job), faults };
  }
}
