import { companyService } from '@vandrel/company/client';
import { jobFileType } from '@vandrel/company/codes';
import type { CompanyJob, CompanyJobs, JobOutcome, JobScan, Segment } from '@vandrel/company/records';
import { DrawerManager } from '@vandrel/framework/drawers';
import { DataError } from '@vandrel/framework/errors';
import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type Remover, remover } from '@vandrel/framework/remover';

const changed = 'vandrel.app.company.jobs.changed';
/** Payroll’s, which ends several jobs at once. */
export const endSeveral = 'vandrel.app.payroll.drawer.endMultipleJobs';

export const segments: readonly Segment[] = ['segmentOne', 'segmentTwo', 'segmentThree'];
export const nameOf = (job: CompanyJob): string => segments.flatMap((segment) => job[segment] || []).join(' ');

/** The jobs that a company's wages are charged to. */
export class JobService {
  static readonly registeredName = 'companyJobService';

  load({ caid }: ClientSelectionItem): Promise<CompanyJobs> {
    return companyService.jobs({ caid });
  }

  /** Resolves with the job as the company has it now. */
  async save(company: ClientSelectionItem, job: CompanyJob): Promise<CompanyJob> {
    // After a failure, too: only its answer may have been lost.
    const answer = await companyService.saveJob({ caid: company.caid }, { job }).finally(() => broadcast(changed));
    if (answer?.job?.primaryId) return answer.job;
    if (job.deleted) return job;
    // A service may only say that it has worked. All parts of the name count: else pay would be charged to a neighbour.
    const { jobs } = await this.load(company);
    const alike = jobs.filter((one) => segments.every((segment) => (one[segment] ?? '') === (job[segment] ?? '').trim()));
    // An older one of that name may have ended.
    const saved = alike.findLast((one) => one.startDate?.day === job.startDate?.day) ?? alike.at(-1);
    if (!saved) throw new DataError('The company doesn’t have the job that was saved.');
    return saved;
  }

  /** Resolves with what speaks against each. */
  async saveAll({ caid }: ClientSelectionItem, jobs: readonly CompanyJob[]): Promise<JobOutcome[]> {
    const answer = await companyService.saveJobs({ caid }, { jobs }).finally(() => broadcast(changed));
    return answer.jobs;
  }

  scan({ caid, displayId }: ClientSelectionItem, fileName: string, fileContents: string): Promise<JobScan> {
    return companyService.scanImport({ caid }, { clientNumber: displayId, fileType: jobFileType, fileName, fileContents });
  }

  onChange(listener: () => unknown): Remover {
    const ends = [onBroadcast(changed, listener), inject(DrawerManager).onDrawerClosed(endSeveral, () => void listener())];
    return remover(() => {
      for (const end of ends) end();
    });
  }
}
