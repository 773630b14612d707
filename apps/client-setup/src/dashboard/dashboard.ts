import { type WorkingCompany, workingCompanyOf } from '@vandrel/company/identity';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { onboardingService } from '../client';
import { securityRoles, taskNames } from '../codes';
import { Progress } from '../frame/progress';
import type { SetupAppId } from '../open';
import type { OnboardingTemplate } from '../records';
import { canWorkOn } from '../roles/roles';
import { type SetupArea, setupAreas } from '../setups';
import { isComplete } from './header-message';

export interface SetupCard {
  appId: SetupAppId;
  setup: SetupArea;
  template: OnboardingTemplate;
}

export class OnboardingDashboard {
  readonly progress = new Progress();
  /**
   * Staff see the client's name in the greeting. Until it is loaded, or if that fails, they see
   * their own.
   */
  private readonly client = new Load(clientName);
  private place: ClientSelectionItem | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect({ company }: Place) {
    this.place = company;
    if (!company) return undefined;
    return [
      this.company!.isInternalUser && this.client.start(company.caid),
      this.progress.start(company.caid),
    ];
  }

  get company(): WorkingCompany | undefined {
    return this.place && workingCompanyOf(this.place);
  }
  get firstName(): string {
    return this.client.value ?? userInfo().firstName;
  }
  get isComplete(): boolean {
    return isComplete(this.progress.templates ?? []);
  }
  /** True if the company can run payroll and this user is the one to do it. */
  get runsPayroll(): boolean {
    return (
      this.progress.runsPayroll &&
      !this.company!.isInternalUser &&
      canWorkOn(this.place!, setupAreas.CsoPayrollApp)
    );
  }
  /** True if the user can accept terms for the company and choose who signs. */
  get canSign(): boolean {
    return canWorkOn(this.place!, setupAreas.CsoDocumentSigningApp);
  }
  /** The card of the area that has the federal taxes. Undefined if the user has no access to it. */
  get filingCard(): SetupCard | undefined {
    return this.cards.find(({ template }) =>
      template.activities.some((one) =>
        one.tasks.some(({ name }) => name === taskNames.federalFiling),
      ),
    );
  }
  get cards(): SetupCard[] {
    const { place, progress } = this;
    const all = Object.entries(setupAreas) as [SetupAppId, SetupArea][];
    return all.flatMap(([appId, setup]) => {
      const template = progress.templates?.find(({ name }) => name === setup.template);
      return template && canWorkOn(place!, setup) ? [{ appId, setup, template }] : [];
    });
  }
}

async function clientName(caid: string): Promise<string | undefined> {
  const all = await onboardingService.administrators({ caid });
  return (all.find(({ role }) => role?.id === securityRoles.superAdministrator) ?? all[0])
    ?.firstName;
}
