import { logAndSwallow } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Steps, type StepView } from '@vandrel/framework/steps';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { UserInfoHelper } from '@vandrel/framework/user';
import { reaction } from 'mobx';
import { createContext, useContext } from 'react';
import { taxAgencies } from '../shared/agency-client';
import type { TaxAgency } from '../shared/agency-records';
import { taxSwitches } from '../shared/codes';
import { ensureSaved } from '../shared/ensure-saved';
import { isMiddeskValid } from './middesk';
import { middeskUrlFor } from './settings';
import type { Key } from './texts/en';
import {
  type Answers,
  answersByStep,
  applicationByStep,
  type Question,
  questionsFor,
  type RegistrationOptions,
  type StepId,
  stepFor,
  stepIds,
  wayOf,
} from './way';

/** The local storage key for the steps at which users left the guides, by company and agency. */
const leftStepsKey = 'taxes.registration';
const numberStep = () => import('./number-step').then(({ NumberStep }) => NumberStep);
const applyStep = () => import('./apply-step').then(({ ApplyStep }) => ApplyStep);
const appliedStep = () => import('./applied-step').then(({ AppliedStep }) => AppliedStep);
const numberStepText: Key = 'taxes.registration.step.number';
const applyStepText: Key = 'taxes.registration.step.apply';
const appliedStepText: Key = 'taxes.registration.step.applied';

/** Returns a number without separators, because agencies group the digits differently. */
export const normalizeNumber = (number = '') => number.replace(/\W/g, '').toUpperCase();

/** The state of the guide that leads a company to its number at a tax agency. */
export class RegistrationGuide {
  readonly steps: Steps<StepId>;
  answers: Answers = {};
  /** True if the user confirms that they have applied. */
  isConfirmed = false;
  readonly middeskUrl: string | undefined;
  private readonly key: string;

  constructor(
    public agency: TaxAgency,
    private readonly company: ClientSelectionItem,
  ) {
    const isRestricted = isSwitchedOn(taxSwitches.fewerMiddeskStates);
    this.middeskUrl = isMiddeskValid(agency, isRestricted) ? middeskUrlFor(this.isPeo) : undefined;
    this.key = `${company.caid}/${agency.agencyId}`;
    const applyView: Pick<StepView<StepId>, 'text' | 'load' | 'faults'> = {
      text: applyStepText,
      load: applyStep,
      faults: () => !this.isConfirmed,
    };
    this.steps = new Steps<StepId>({
      address: 'tax-registration',
      way: () => wayOf(this.answers, this.options),
      views: {
        question: {
          text: 'taxes.registration.step.question',
          load: () => import('./question-step').then(({ QuestionStep }) => QuestionStep),
        },
        enter: { text: numberStepText, load: numberStep },
        lookUp: { text: numberStepText, load: numberStep },
        register: { text: numberStepText, load: numberStep },
        pending: { text: numberStepText, load: numberStep },
        apply: applyView,
        applied: { text: appliedStepText, load: appliedStep },
        middesk: applyView,
        appliedByMiddesk: { text: appliedStepText, load: appliedStep },
        done: {
          text: 'taxes.registration.step.done',
          load: () => import('./done-step').then(({ DoneStep }) => DoneStep),
        },
      },
      enter: (wished) => this.enter(wished),
    });
    observed(this);
  }

  connect(place: Place) {
    const leaving = reaction(
      () => this.steps.currentStep?.id,
      (step) => step && this.rememberStep(step),
    );
    return [leaving, ...this.steps.connect(place)];
  }

  get step(): StepId {
    return this.steps.currentStep!.id;
  }
  get options(): RegistrationOptions {
    const { isGivenAtOnce, appliedFor } = this.agency;
    return {
      isGivenAtOnce,
      hasMiddesk: this.middeskUrl !== undefined || appliedFor === 'PENDING_MID_DESK',
    };
  }
  get questions(): readonly Question[] {
    return questionsFor(this.answers, this.options);
  }

  answer(question: Question, answer: Answers[Question]): void {
    this.answers = { ...this.answers, [question]: answer };
    this.isConfirmed = false;
  }
  confirm(isConfirmed: boolean): void {
    this.isConfirmed = isConfirmed;
  }
  /** Opens the step for entering the number, after it has arrived. */
  async enterNumber(): Promise<void> {
    await this.steps.show('enter');
  }

  /** Saves that the company has applied, if the next step requires that. */
  async saveApplication(): Promise<void> {
    const { way } = this.steps;
    const nextStep = way[way.indexOf(this.step) + 1]!;
    const appliedFor = applicationByStep[nextStep];
    if (!appliedFor || appliedFor === this.agency.appliedFor) return;
    // A colleague may have entered the number since the guide was opened. The application then
    // isn't saved.
    this.updateAgency(await taxAgencies.one(this.address));
    if (this.agency.taxpayerIdNumber) return;
    const isSaved = async () => {
      const agency = await taxAgencies.one(this.address);
      return agency.appliedFor === appliedFor;
    };
    await ensureSaved(() => taxAgencies.applied(this.address, { appliedFor }), isSaved);
    this.updateAgency({ appliedFor });
  }
  /** Returns the current number. A colleague may have entered it since the guide was opened. */
  async readCurrentNumber(): Promise<string> {
    const { taxpayerIdNumber } = await taxAgencies.one(this.address);
    return taxpayerIdNumber ?? '';
  }
  async saveNumber(number: string): Promise<void> {
    const taxpayerIdNumber = number.trim();
    const isSaved = async () => {
      const currentNumber = await this.readCurrentNumber();
      return normalizeNumber(currentNumber) === normalizeNumber(taxpayerIdNumber);
    };
    await ensureSaved(() => taxAgencies.saveNumber(this.address, { taxpayerIdNumber }), isSaved);
    // Loads the agency again, because the firm may be able to pay it now that it has a number.
    const agency = await taxAgencies
      .one(this.address)
      .catch(logAndSwallow('The guide then doesn’t offer payments.'));
    this.updateAgency({ ...agency, taxpayerIdNumber });
  }

  private get address() {
    return { caid: this.company.caid, agencyId: this.agency.agencyId };
  }
  private get isPeo(): boolean {
    return isPeoClient(this.company);
  }
  private updateAgency(agency: Partial<TaxAgency>) {
    this.agency = { ...this.agency, ...agency };
  }

  private enter(wished: StepId | undefined): StepId {
    const lastStep = this.leftSteps[this.key];
    const step = stepFor(this.agency, this.stepIfOffered(wished), this.stepIfOffered(lastStep));
    // After a reload or the browser's back button, the answers are missing. They are restored from
    // the step.
    if (!this.steps.way.includes(step)) this.answers = answersByStep[step];
    if (applicationByStep[step]) this.isConfirmed = true;
    return step;
  }
  /**
   * Returns the step if it exists. A remembered step may belong to Middesk, which may no longer be
   * offered.
   */
  private stepIfOffered(step: StepId | undefined): StepId | undefined {
    if (!step || !stepIds.includes(step)) return undefined;
    if (step === 'middesk' && !this.options.hasMiddesk) return undefined;
    return step;
  }
  private get leftSteps(): Readonly<Record<string, StepId>> {
    return inject(LocalStorage).get(leftStepsKey) ?? {};
  }
  private rememberStep(step: StepId) {
    const { [this.key]: _, ...others } = this.leftSteps;
    const leftSteps = step === 'done' ? others : { ...others, [this.key]: step };
    inject(LocalStorage).set(leftStepsKey, leftSteps);
  }
}

export const isPeoClient = ({ displayId }: ClientSelectionItem): boolean =>
  UserInfoHelper.helper.clientHasPeo(displayId);

export const GuideContext = createContext<RegistrationGuide | undefined>(undefined);
export const useGuide = (): RegistrationGuide => useContext(GuideContext)!;
