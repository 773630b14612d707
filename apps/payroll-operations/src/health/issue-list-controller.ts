import { APPROVAL_REQUESTS_CHANGED } from '@vandrel/company/approvals';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { undefinedIfForbidden } from '@vandrel/payroll/service';
import { HealthService } from './health-service';
import { issuesOf } from './insight-groups';

/** The issues of the next payroll. They reload when something changes. */
export class IssueListController {
  private readonly service = inject(HealthService);
  /** `null` if the user may not run the company's payroll. */
  readonly issues = new Load(
    async (caid: string) => {
      const groups = await this.service.loadInsightGroups(caid).catch(undefinedIfForbidden);
      return groups ? issuesOf(groups) : null;
    },
    { follows: ['PAYROLL_HEALTH_CHANGED', APPROVAL_REQUESTS_CHANGED] },
  );

  connect({ company }: Place) {
    return company && this.issues.start(company.caid);
  }
}
