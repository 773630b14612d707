import { observed } from '@vandrel/framework/observed';
import { Downloads } from '../../shared/downloads';

/** The reports of the compliance page, which says at its top when one fails. */
export class ComplianceReports {
  hasFailed = false;
  private readonly downloads = new Downloads(() => this.fail(true));

  constructor() {
    observed(this);
  }

  isSaving(key: string): boolean {
    return this.downloads.isSaving(key);
  }
  save(key: string, work: () => Promise<unknown>): void {
    this.fail(false);
    void this.downloads.save(key, work);
  }
  private fail(hasFailed: boolean) {
    this.hasFailed = hasFailed;
  }
}
