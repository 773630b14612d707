import { observed } from '@vandrel/framework/observed';
import { Downloads } from '../../shared/downloads';

/**
 * Downloads the reports of the compliance page. If one fails, the page shows an error at the top.
 */
export class ComplianceReports {
  hasFailed = false;
  private readonly downloads = new Downloads(() => {
    this.hasFailed = true;
  });

  constructor() {
    observed(this);
  }

  isSaving(key: string): boolean {
    return this.downloads.isSaving(key);
  }
  save(key: string, work: () => Promise<unknown>): void {
    this.hasFailed = false;
    void this.downloads.save(key, work);
  }
}
