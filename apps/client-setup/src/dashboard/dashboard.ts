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

/** Where the whole set-up of a company stands, and what somebody can do for it. */
export class OnboardingDashboard {
  readonly progress = new Progress();
  /** Staff greet whom they help. Until they know, and where nobody can tell, they read their own name. */
  private readonly client = new Load(clientName);
  private place: ClientSelectionItem | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect({ company }: Place) {
    this.place = company;
    if (!company) return undefined;
    return [this.company!.isInternalUser && this.client.start(company.caid), this.progress.start(company.caid)];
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
  /** Whoever runs payroll can do so by now. */
  get runsPayroll(): boolean {
    return this.progress.runsPayroll && !this.company!.isInternalUser && canWorkOn(this.place!, setupAreas.CsoPayrollApp);
  }
  /** Whoever may not sign agrees to nothing in the company's name, and chooses nobody who does. */
  get canSign(): boolean {
    return canWorkOn(this.place!, setupAreas.CsoDocumentSigningApp);
  }
  /** Where federal taxes are told, for whoever has a part in that. */
  get filingCard(): SetupCard | undefined {
    return this.cards.find(({ template }) =>
      template.activities.some((one) => one.tasks.some(({ name }) => name === taskNames.federalFiling)),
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
  return (all.find(({ role }) => role?.id === securityRoles.superAdministrator) ?? all[0])?.firstName;
}
