import { Load } from '@vandrel/framework/load';
import { pick } from 'es-toolkit';
import type { PlanCompany } from '../shared/records';
import { ask, can } from '../shared/remote';
import { filingsOf } from './filing/filings';
import { type Filing, type FilingRecord, filingRels, type PrerequisiteAnswers } from './records';
import { answersOf, pagesOf } from './shapes';
import { Form5500 } from './wizard';

/** What is open of a company’s returns. Without a form, something has to be answered first. */
export interface OpenedFiling {
  filing: Filing;
  record: FilingRecord;
  form?: Form5500;
}

/** Opens one return. Null: the company has none, or none that the user may open. */
export class Form5500Loader {
  readonly load = new Load(() => this.open());
  /** There is one, but not for this user. */
  isForbidden = false;
  private hasPassed = false;

  constructor(
    readonly company: PlanCompany,
    private readonly ffhId: number | undefined,
  ) {}

  connect() {
    return this.load.start();
  }

  /** What is asked before the form: with the answers it opens. */
  async answerPrerequisites(answers: PrerequisiteAnswers): Promise<void> {
    const { filing } = this.load.value!;
    // A colleague may have answered it, and be at work on the form.
    const isOpen = (await this.open())?.form !== undefined;
    if (!isOpen) await ask.done(filing, filingRels.save, { suffix: '/prerequisites', method: 'POST', body: answers });
    this.hasPassed = true;
    await this.load.replace();
  }

  private async open(): Promise<OpenedFiling | null> {
    const { company, ffhId } = this;
    const filings = await filingsOf(company);
    const mayOpen = (one: Filing) => can(one, filingRels.form);
    const filing = filings.find((one) => one.ffhId === ffhId) ?? filings.find(mayOpen);
    this.isForbidden = filing ? !mayOpen(filing) : filings.length > 0;
    if (!filing || this.isForbidden) return null;
    const { inputConfig, ...metadata } = await ask.saved<FilingRecord['metadata'] & FilingRecord>(filing, filingRels.form);
    // What it leaves out of these, the filing says, too.
    const record = { inputConfig, metadata: { ...pick(filing, ['ffhId', 'filingYear', 'formType']), ...metadata } };
    if (!this.hasPassed && can(filing, filingRels.save) && needsPrerequisites(filing, record)) return { filing, record };
    const [pages, answers] = await Promise.all([pagesOf(filing), answersOf(filing)]);
    return { filing, record, form: new Form5500(company, filing, record, pages, answers) };
  }
}

function needsPrerequisites(
  { planConversionDate, filingYear }: Pick<Filing, 'planConversionDate' | 'filingYear'>,
  { inputConfig = [], metadata: { formType } }: FilingRecord,
): boolean {
  if (inputConfig.length === 0 || formType === 'EZ') return false;
  return formType !== 'LONG_FORM' || (planConversionDate !== undefined && new Date(planConversionDate).getUTCFullYear() === filingYear);
}
