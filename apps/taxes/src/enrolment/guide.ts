import { settingsRights } from '@vandrel/company/codes';
import { Action } from '@vandrel/framework/action';
import { isMissing, objection, UserCancellationError } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { loadRights } from '@vandrel/framework/rights';
import { Steps, type StepsSubject } from '@vandrel/framework/steps';
import { toast } from '@vandrel/framework/toasts';
import { createContext, useContext } from 'react';
import { taxAgencies } from '../shared/agency-client';
import {
  type EnrolmentChange,
  enrolmentSteps,
  type FiskonEnrolment,
  type TaxAgency,
} from '../shared/agency-records';
import { ensureSaved } from '../shared/ensure-saved';
import { nameOf } from './agencies';
import { ids } from './ids';
import type { Key } from './texts/en';
import { isInReview, isSignedOrLater, type StepId, stepFor, wayOf, withSaved } from './way';

const textOf = translator<Key>();

/** The context with which other applications open an agency directly. */
interface LaunchContext {
  agencyId?: string;
}

export type EnrolmentDecision = 'enrol' | 'decline';

/**
 * The state of the guide that sets up payments to an agency, from the company's decision to the
 * first payment.
 */
export class EnrolmentGuide {
  readonly steps: Steps<StepId, LaunchContext> = new Steps({
    address: 'tax-payments',
    way: () =>
      this.agency && this.steps.currentStep?.id !== 'active' ? wayOf(this.enrolment) : [],
    views: {
      decision: {
        text: 'taxes.payments.step.decision',
        load: () => import('./decision-step').then(({ DecisionStep }) => DecisionStep),
      },
      authorization: {
        text: 'taxes.payments.step.authorization',
        load: () =>
          import('./authorization-step').then(({ AuthorizationStep }) => AuthorizationStep),
      },
      signatory: {
        text: 'taxes.payments.step.signatory',
        load: () => import('./signatory-step').then(({ SignatoryStep }) => SignatoryStep),
      },
      forms: {
        text: 'taxes.payments.step.forms',
        load: () => import('./forms-step').then(({ FormsStep }) => FormsStep),
      },
      documents: {
        text: 'taxes.payments.step.documents',
        load: () => import('./documents-step').then(({ DocumentsStep }) => DocumentsStep),
      },
      review: {
        text: 'taxes.payments.step.review',
        load: () => import('./review-step').then(({ ReviewStep }) => ReviewStep),
      },
      active: { load: () => import('./active-agency').then(({ ActiveAgency }) => ActiveAgency) },
    },
    launch: ({ agencyId }) => ({ subjectId: agencyId }),
    enter: (wished, at) => this.enter(wished, at),
    end: () => this.reset(),
  });
  agency: TaxAgency | undefined = undefined;
  canChange = false;
  choice: EnrolmentDecision | undefined = undefined;
  readonly leavingForLater = new Action(() => this.finishLater(), this.steps.messageArea);
  private caid = '';
  /** The changes that were saved in this visit. The service may return them late. */
  private savedChanges: EnrolmentChange = {};
  /** The step at which the user left each agency. Only needed if the service doesn't return it. */
  private readonly savedByAgency = new Map<string, EnrolmentChange>();

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    return this.steps.connect(place);
  }

  get enrolment(): FiskonEnrolment {
    return withSaved(this.agency?.fiskon, this.savedChanges);
  }
  get name(): string {
    return this.agency ? nameOf(this.agency) : '';
  }
  get key(): { caid: string; agencyId: string } {
    return { caid: this.caid, agencyId: this.agency!.agencyId };
  }

  choose(choice: EnrolmentDecision): void {
    this.choice = choice;
  }
  /** Saves the data of a step, and which step comes next. */
  async saveStep(change: EnrolmentChange = {}): Promise<void> {
    const { id } = this.steps.currentStep!;
    // Only the first step can restart an enrollment that was declined.
    if (id !== 'decision') {
      const isDeclinedByColleague = await this.checkDeclined();
      if (isDeclinedByColleague) throw objection('taxes.payments.decline.meanwhile', this.name);
    }
    if (isSignedOrLater(this.enrolment)) return;
    const way = wayOf(this.enrolment);
    const nextStep = way[way.indexOf(id) + 1];
    await this.save({ ...change, currentStep: serviceNameOf(nextStep) });
  }
  async decline(): Promise<void> {
    await this.reloadAgency();
    const { status, envelopes = [] } = this.enrolment;
    if (isInReview(this.enrolment) || status === 'ACTIVE')
      throw objection('taxes.payments.decline.late');
    const hasBegun = status === 'USER_ADMIN_ACTION_REQUIRED';
    const isAgreed = await agreedTo({
      header: 'taxes.payments.decline',
      text: hasBegun ? 'taxes.payments.decline.begun' : 'taxes.payments.decline.text',
      args: [this.name],
      yes: 'taxes.payments.decline.yes',
      id: ids.decline,
    });
    if (!isAgreed) throw new UserCancellationError('The company thinks it over.');
    const envelopeIds = envelopes.map(({ envelopeId }) => envelopeId);
    const isSaved = async () => {
      const agency = await taxAgencies.one(this.key);
      return isDeclined(agency);
    };
    await ensureSaved(() => taxAgencies.decline(this.key, { envelopeIds }), isSaved);
  }
  tellDeclined(): Promise<unknown> {
    const message = textOf('taxes.payments.decline.done', this.name);
    return Promise.all([this.leave(), toast(message)]);
  }
  /** Returns to the list of agencies. */
  leave(): Promise<void> {
    return this.steps.open();
  }

  /** Loads the agency again. A colleague may have continued, signed or declined in the meantime. */
  async reloadAgency(): Promise<void> {
    const currentAgency = await taxAgencies.one(this.key);
    this.setAgency(this.caid, { ...this.agency!, ...currentAgency }, this.canChange);
  }

  private async finishLater(): Promise<void> {
    const currentStep = serviceNameOf(this.steps.currentStep?.id);
    // Users who have only read the first step haven't begun, so nothing is saved.
    const { currentStep: formerStep = enrolmentSteps.decision } = this.enrolment;
    if (currentStep && currentStep !== formerStep) {
      const isDeclinedByColleague = await this.checkDeclined();
      if (!isDeclinedByColleague) await this.save({ currentStep });
    }
    await this.leave();
  }
  private async checkDeclined(): Promise<boolean> {
    await this.reloadAgency();
    return this.enrolment.status === 'DECLINED';
  }
  private async save(change: EnrolmentChange): Promise<void> {
    await taxAgencies.enrol(this.key, change);
    this.savedChanges = { ...this.savedChanges, ...change };
  }

  /**
   * Returns the step to open. The agency is loaded before each step, because a colleague may have
   * continued or signed.
   */
  private async enter(
    wished: StepId | undefined,
    { subjectId, company }: StepsSubject,
  ): Promise<StepId | undefined> {
    if (subjectId === undefined || !company) return undefined;
    const { caid } = company;
    const { taxCenter } = await loadRights(caid, settingsRights);
    if (!taxCenter.visible) return undefined;
    const agency = await taxAgencies.one({ caid, agencyId: subjectId }).catch((error) => {
      if (!isMissing(error)) throw error;
    });
    if (!agency?.fiskon) return undefined;
    if (!this.agency && !agency.fiskon.currentStep && !isDeclined(agency))
      this.savedChanges = this.savedByAgency.get(`${caid} ${subjectId}`) ?? {};
    this.setAgency(caid, agency, taxCenter.isEnabled);
    return stepFor(this.enrolment, wished, this.canChange);
  }
  private setAgency(caid: string, agency: TaxAgency, canChange: boolean) {
    // If a colleague has declined, the steps that were saved before don't count any more.
    if (this.agency && !isDeclined(this.agency) && isDeclined(agency)) this.savedChanges = {};
    Object.assign(this, { caid, agency, canChange });
  }
  private reset() {
    if (this.agency)
      this.savedByAgency.set(`${this.caid} ${this.agency.agencyId}`, this.savedChanges);
    Object.assign(this, { agency: undefined, choice: undefined, savedChanges: {} });
  }
}

const isDeclined = ({ fiskon }: TaxAgency) => fiskon?.status === 'DECLINED';
/** Returns the name under which the service stores the step. */
const serviceNameOf = (step: StepId | undefined) =>
  step && step !== 'active' ? enrolmentSteps[step] : undefined;

export const GuideContext = createContext<EnrolmentGuide | undefined>(undefined);
export const useGuide = (): EnrolmentGuide => useContext(GuideContext)!;
