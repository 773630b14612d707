import { Load } from '@vandrel/framework/load';
import { pick } from 'es-toolkit';
import type { PlanCompany } from '../shared/records';
import { ask, can } from '../shared/remote';
import { loadFilings } from './filing/filings';
import { type Filing, type FilingRecord, filingRels, type PrerequisiteAnswers } from './records';
import { loadAnswers, loadPages } from './shapes';
import { Form5500 } from './wizard';

/**
 * The return that is open. `form` is missing until the questions before the return are answered.
 */
export interface OpenedFiling {
  filing: Filing;
  record: FilingRecord;
  form?: Form5500;
}

/** Loads one return. The result is null if there is none that the user can open. */
export class Form5500Loader {
  readonly load = new Load(() => this.open());
  /** True if there is a return, but the user may not open it. */
  isForbidden = false;
  private hasAnsweredPrerequisites = false;

  constructor(
    readonly company: PlanCompany,
    private readonly ffhId: number | undefined,
  ) {}

  connect() {
    return this.load.start();
  }

  /** Saves the answers to the questions before the return. Then the form opens. */
  async answerPrerequisites(answers: PrerequisiteAnswers): Promise<void> {
    const { filing } = this.load.value!;
    // A colleague may have answered them already, and may be working on the form.
    const latest = await this.open();
    if (!latest?.form)
      await ask.done(filing, filingRels.save, {
        suffix: '/prerequisites',
        method: 'POST',
        body: answers,
      });
    this.hasAnsweredPrerequisites = true;
    await this.load.keepAndLoad();
  }

  private async open(): Promise<OpenedFiling | null> {
    const { company, ffhId } = this;
    const filings = await loadFilings(company);
    const mayOpen = (one: Filing) => can(one, filingRels.form);
    const filing = filings.find((one) => one.ffhId === ffhId) ?? filings.find(mayOpen);
    this.isForbidden = filing ? !mayOpen(filing) : filings.length > 0;
    if (!filing || this.isForbidden) return null;
    const { inputConfig, ...metadata } = await ask.saved<FilingRecord['metadata'] & FilingRecord>(
      filing,
      filingRels.form,
    );
    // If the response lacks one of these values, the value from the list is used.
    const record = {
      inputConfig,
      metadata: { ...pick(filing, ['ffhId', 'filingYear', 'formType']), ...metadata },
    };
    const isToAnswerPrerequisites =
      !this.hasAnsweredPrerequisites &&
      can(filing, filingRels.save) &&
      needsPrerequisites(filing, record);
    if (isToAnswerPrerequisites) return { filing, record };
    const [pages, answers] = await Promise.all([loadPages(filing), loadAnswers(filing)]);
    return { filing, record, form: new Form5500(company, filing, record, pages, answers) };
  }
}

function needsPrerequisites(
  { planConversionDate, filingYear }: Pick<Filing, 'planConversionDate' | 'filingYear'>,
  { inputConfig = [], metadata: { formType } }: FilingRecord,
): boolean {
  if (inputConfig.length === 0 || formType === 'EZ') return false;
  if (formType !== 'LONG_FORM') return true;
  return (
    planConversionDate !== undefined && new Date(planConversionDate).getUTCFullYear() === filingYear
  );
}
