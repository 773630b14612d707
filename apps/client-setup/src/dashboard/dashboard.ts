import { type WorkingCompany, workingCompanyOf } from '@vandrel/company/identity';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { onboardingService } from '../client';
import { securityRoles, taskNames } from '../codes';
import { isSubmitted, Progress } from '../frame/progress';
import type { SetupAppId } from '../open';
import type { OnboardingTemplate } from '../records';
import { canWorkOn } from '../roles/roles';
import { type SetupArea, setupAreas } from '../setups';
import { isComplete } from './header-message';

export interface SetupCard {
  appId: SetupAppId;
  area: SetupArea;
  template: OnboardingTemplate;
}

export class OnboardingDashboard {
  readonly progress = new Progress();
  /**
   * Staff see the client's name in the greeting. Until it is loaded, or if that fails, they see
   * their own.
   */
  private readonly clientFirstName = new Load(loadClientFirstName);
  private client: ClientSelectionItem | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect({ company }: Place) {
    this.client = company;
    if (!company) return undefined;
    return [
      this.company!.isInternalUser && this.clientFirstName.start(company.caid),
      this.progress.start(company.caid),
    ];
  }

  get company(): WorkingCompany | undefined {
    return this.client && workingCompanyOf(this.client);
  }
  get firstName(): string {
    return this.clientFirstName.value ?? userInfo().firstName;
  }
  get isComplete(): boolean {
    return isComplete(this.progress.templates ?? []);
  }
  /** True if the client has submitted the set-up and can't change it. Always false for staff. */
  get isSubmitted(): boolean {
    return !this.company!.isInternalUser && isSubmitted(this.progress.templates ?? []);
  }
  /** True if the company can run payroll and this user is the one to do it. */
  get runsPayroll(): boolean {
    return (
      this.progress.runsPayroll &&
      !this.company!.isInternalUser &&
      canWorkOn(this.client!, setupAreas.CsoPayrollApp)
    );
  }
  /** True if the user can accept terms for the company and choose who signs. */
  get canSign(): boolean {
    return canWorkOn(this.client!, setupAreas.CsoDocumentSigningApp);
  }
  /** The card of the area that has the federal taxes. Undefined if the user has no access to it. */
  get filingCard(): SetupCard | undefined {
    return this.cards.find(({ template }) => {
      const tasks = template.activities.flatMap((activity) => activity.tasks);
      return tasks.some(({ name }) => name === taskNames.federalFiling);
    });
  }
  get cards(): SetupCard[] {
    const { client, progress } = this;
    const areas = Object.entries(setupAreas) as [SetupAppId, SetupArea][];
    return areas.flatMap(([appId, area]) => {
      const template = progress.templates?.find(({ name }) => name === area.templateName);
      return template && canWorkOn(client!, area) ? [{ appId, area, template }] : [];
    });
  }
}

async function loadClientFirstName(caid: string): Promise<string | undefined> {
  const administrators = await onboardingService.administrators({ caid });
  const superAdministrator = administrators.find(
    ({ role }) => role?.id === securityRoles.superAdministrator,
  );
  return (superAdministrator ?? administrators[0])?.firstName;
}
