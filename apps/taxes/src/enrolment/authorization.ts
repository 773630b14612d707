import { objection } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { InstructionStep } from '../shared/instructions';
import { newYorkTaxAgencyId } from './agencies';
import { type Authorization, authorizationContent } from './content/content';
import type { EnrolmentGuide } from './guide';

export type YesOrNo = 'yes' | 'no';

/** The answers about the company's authorization of the firm at the agency. */
export class AuthorizationAnswers {
  isAuthorized: YesOrNo | undefined;
  /** Only asked in New York, where the largest payers authorize the firm in another way. */
  promptTax: string | undefined;
  readonly content = new Load(() => this.loadContent());
  readonly hasPromptTax: boolean;
  private isPeo = false;

  constructor(private readonly guide: EnrolmentGuide) {
    const { isAuthorized, promptTax } = guide.enrolment;
    this.isAuthorized = isAuthorized ? 'yes' : undefined;
    this.promptTax = promptTax;
    this.hasPromptTax = guide.agency!.agencyId === newYorkTaxAgencyId;
    observed(this);
  }
  connect({ company }: PlaceInCompany) {
    this.isPeo = UserInfoHelper.helper.clientHasPeo(company.displayId);
    return this.content.start();
  }

  stepsOf({ steps, peoSteps, promptTaxSteps }: Authorization): readonly InstructionStep[] {
    if (this.hasPromptTax) {
      const isEnrolled = this.promptTax === 'YES_ENROLLED';
      return isEnrolled ? (promptTaxSteps ?? steps) : steps;
    }
    return this.isPeo ? (peoSteps ?? []) : steps;
  }
  answerAuthorization(isAuthorized: YesOrNo): void {
    this.isAuthorized = isAuthorized;
  }
  answerPromptTax(promptTax: string): void {
    this.promptTax = promptTax;
  }
  async save(): Promise<void> {
    if (this.isAuthorized !== 'yes') throw objection('taxes.payments.authorized.first');
    await this.guide.saveStep({
      isAuthorized: true,
      ...(this.hasPromptTax && { promptTax: this.promptTax }),
    });
  }

  private async loadContent(): Promise<Authorization> {
    const { agency, enrolment } = this.guide;
    const { agencyId, agencyName } = agency!;
    const { agencies, usual } = await authorizationContent();
    const contentFor = agencies[agencyId] ?? usual;
    return contentFor({ agencyName, agentId: enrolment.agentId });
  }
}
