import { awkwardNames } from '@vandrel/sandbox/units';
import type { Company } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import type { CompanyJob, JobSegment } from '../../src/records/records';
import { inDays, longAgo } from '../places/places';
import { type ChargeDetails, type FieldFault, overlap } from './charges';
import { ChargeRegister } from './register';

export type JobFault = FieldFault<keyof CompanyJob>;

export const segmentColumns: readonly { segment: JobSegment; name: string }[] = [
  { segment: 'segmentOne', name: 'Job number' },
  { segment: 'segmentTwo', name: 'Job name' },
  { segment: 'segmentThree', name: 'Change order' },
];
const nameOfJob = (job: CompanyJob) =>
  segmentColumns.flatMap(({ segment }) => job[segment] ?? []).join(' ');
const isNamedLike = (one: CompanyJob, other: CompanyJob) =>
  segmentColumns.every(({ segment }) => one[segment] === other[segment]);

const sites =
  'Harbor View,Mill Creek,Orchard Row,Station Square,North Pier,Elm Court,Granary,Quarry Lane'.split(
    ',',
  );
const phases = 'Framing,Roofing,Masonry,Plumbing,Wiring,Plastering,Painting,Site work'.split(',');
const changes = 8;

/**
 * Creates two thousand jobs. The first ones have change orders, which differ from them only in the
 * last segment.
 */
function firstJobs(company: Company): CompanyJob[] {
  const usual = range(1996 - changes).map((at): CompanyJob => {
    const name = `${sites[at % sites.length]} ${Math.floor(at / 64) + 1}, ${phases[Math.floor(at / 8) % phases.length]}`;
    return {
      segmentOne: `${1001 + at}`,
      segmentTwo: name,
      startDate: at % 100 === 57 ? inDays(company, 20) : longAgo,
      ...(at % 40 === 11 && { endDate: inDays(company, -90) }),
      // These jobs are taxed in another state than the company.
      ...(at % 9 === 8 && { taxStates: { stateType: { id: 'NEW_JERSEY' } } }),
    };
  });
  return [
    ...usual,
    ...usual
      .slice(0, changes)
      .map(
        (job, index): CompanyJob => ({ ...job, segmentThree: `Change order ${(index % 3) + 1}` }),
      ),
    ...awkwardNames.map((name, index) => ({
      segmentOne: `${2997 + index}`,
      segmentTwo: name,
      startDate: longAgo,
    })),
  ];
}

export class Jobs extends ChargeRegister<CompanyJob> {
  constructor(
    company: Company,
    private readonly charging: ChargeDetails,
  ) {
    super('J', nameOfJob);
    for (const job of company.products.includes('JOB_COSTING') ? firstJobs(company) : [])
      this.keep(job);
  }

  /**
   * Returns the job as it would be saved, and everything that is wrong with it. A job in `others`
   * with the same name is an error, too.
   */
  read(
    sent: CompanyJob,
    others: readonly CompanyJob[] = [],
  ): { job: CompanyJob; faults: JobFault[] } {
    const { charged, faults: ofCharge } = this.charging.read(sent);
    const faults: JobFault[] = [...ofCharge];
    const segments = segmentColumns.flatMap(({ segment }) =>
      sent[segment]?.trim() ? [[segment, sent[segment].trim()]] : [],
    );
    const { primaryId } = sent;
    const job: CompanyJob = {
      ...(primaryId && { primaryId }),
      ...Object.fromEntries(segments),
      ...charged,
    };
    if (primaryId && !this.find(primaryId))
      return { job, faults: [{ refusal: { id: 'GONE202' } }] };
    const name = nameOfJob(job);
    if (!name) faults.unshift({ field: 'segmentOne', refusal: { id: 'JOB206' } });
    else if (others.some((one) => isNamedLike(one, job) && overlap(one, job)))
      faults.unshift({ field: 'segmentOne', refusal: { id: 'JOB207', args: [name] } });
    return { job, faults };
  }

  save(sent: CompanyJob): { job: CompanyJob; faults: JobFault[] } {
    const present = this.find(sent.primaryId);
    if (present && sent.deleted && sent.endDate)
      return { job: this.end(present, sent.endDate), faults: [] };
    const { job, faults } = this.read(sent);
    return { job: faults.length > 0 ? job : this.keep(job), faults };
  }
}
