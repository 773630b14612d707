import { type WorkingCompany, workingCompanyOf } from '@vandrel/company/identity';
import { companyProfile } from '@vandrel/company/profile';
import { DataError, httpStatusOf } from '@vandrel/framework/errors';
import { openApp } from '@vandrel/framework/global-state';
import { isSame } from '@vandrel/framework/known-record';
import { observed } from '@vandrel/framework/observed';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { storeCompanyForOlderApps } from '../frame/session';
import type { Task } from '../frame/task';
import { dashboardAppId } from '../open';
import { agreementService, signingService, type UserRegistrationGroup } from './signing-service';

const views = {
  terms: {
    text: 'setup.terms',
    load: () => import('./terms-step').then(({ TermsStep }) => TermsStep),
  },
  legal: {
    text: 'setup.task.legalInformation',
    load: () => import('../steps/legal/legal-step').then(({ LegalStep }) => LegalStep),
  },
  signatory: {
    text: 'setup.task.signatory',
    load: () =>
      import('./signatory-step').then(({ AgreementSignatoryStep }) => AgreementSignatoryStep),
  },
  signing: {
    text: 'setup.documents.sign',
    load: () => import('./signing-step').then(({ AgreementStep }) => AgreementStep),
  },
};
type Step = keyof typeof views;

/** The member of `UserRegistrationGroup` that says whether a step is completed. */
const completionMembers = {
  terms: 'touAck',
  legal: 'legalInformationComplete',
  signatory: 'signatorySelectionComplete',
  signing: 'msaSigningComplete',
} as const satisfies Record<Step, keyof UserRegistrationGroup>;

/**
 * Leads a new client through the service agreement. Completed steps are stored by the service, so
 * the client can continue on another device.
 */
export class AgreementWizard implements Task {
  readonly steps = new Steps<Step>({
    address: 'agreement',
    views: {
      terms: { ...views.terms, faults: () => this.isOpen('terms') },
      legal: { ...views.legal, faults: () => this.isOpen('legal') },
      signatory: { ...views.signatory, faults: () => this.isOpen('signatory') },
      signing: views.signing,
    },
    enter: async (wished) => {
      try {
        await this.read();
      } catch (error) {
        // Companies that signed the agreement on paper get status 404. There is nothing to do for
        // them here.
        if (httpStatusOf(error) !== 404) throw error;
        this.openDashboard();
        return undefined;
      }
      if (this.group!.msaSigningComplete) this.openDashboard();
      const firstOpenStep = (Object.keys(views) as Step[]).find(this.isOpen);
      return wished ?? firstOpenStep ?? 'terms';
    },
  });
  company!: WorkingCompany;
  group: UserRegistrationGroup | undefined = undefined;
  /** The steps that were completed here. The service may report them only later. */
  private completedHere: Partial<UserRegistrationGroup> = {};
  private isHere = () => true;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.group = undefined;
    this.completedHere = {};
    this.isHere = stillHereCheck();
    if (place.company) {
      this.company = workingCompanyOf(place.company);
      storeCompanyForOlderApps(this.company);
    }
    return this.steps.connect(place);
  }

  get name(): string {
    return this.steps.currentStep?.id ?? '';
  }
  get isCompleted(): boolean {
    return this.steps.currentStep !== undefined && !this.isOpen(this.steps.currentStep.id);
  }

  async complete(): Promise<void> {
    await this.completeAndStay();
    if (this.name === 'signing') this.openDashboard();
  }
  async completeAndStay(): Promise<void> {
    const { caid } = this.company;
    const step = this.name as Step;
    if (step === 'legal') await this.copyLegalInformation();
    // Creates the agreement for the chosen signatory.
    if (step === 'signatory') await signingService.makeEnvelopes({ caid });
    if (step === 'legal' && this.isOpen(step)) {
      const changed = await agreementService.completeLegal({ caid }, { caid });
      await this.takeChanges(changed);
    } else await this.read();
    if (step !== 'signing') this.remember(step);
  }
  openSignatory(): void {
    void this.steps.show('signatory');
  }
  /** Accepts the terms. Nothing is sent if the client has accepted them before. */
  async acknowledge(): Promise<void> {
    const { group, company } = this;
    if (!this.isOpen('terms')) return;
    const changed = await agreementService.acknowledge(
      { caid: company.caid, id: group!.id },
      { touAck: true },
    );
    await this.takeChanges(changed);
    this.remember('terms');
  }

  /**
   * The agreement uses the legal data that this service has stored, so changes have to be copied
   * there.
   */
  private async copyLegalInformation(): Promise<void> {
    const { caid } = this.company;
    const [[storedInformation], { companyName, dbaNames = [] }, legal] = await Promise.all([
      agreementService.legalInformation({ caid }, { caids: [caid] }),
      companyProfile.demographics({ caid }),
      companyProfile.legalAddress({ caid }),
    ]);
    if (!legal) throw new DataError('The company has no legal address.');
    const enteredInformation = {
      caid,
      legalName: companyName,
      dbaName: dbaNames[0] ?? '',
      address: legal.clientPostalAddress,
    };
    if (!isSame(storedInformation, enteredInformation))
      await agreementService.saveLegalInformation({ caid }, enteredInformation);
  }
  private openDashboard() {
    if (this.isHere()) openApp(dashboardAppId);
  }
  private readonly isOpen = (step: Step): boolean => !this.group?.[completionMembers[step]];

  private async read(): Promise<void> {
    this.keep(await agreementService.group({ caid: this.company.caid }));
  }
  /** The service may return only a part of the group, or nothing. */
  private async takeChanges(changed: Partial<UserRegistrationGroup> | undefined): Promise<void> {
    if (changed) this.keep({ ...this.group!, ...changed });
    else await this.read();
  }
  private remember(step: Step) {
    this.completedHere = { ...this.completedHere, [completionMembers[step]]: true };
    this.keep(this.group!);
  }
  private keep(group: UserRegistrationGroup) {
    this.group = { ...group, ...this.completedHere };
  }
}
