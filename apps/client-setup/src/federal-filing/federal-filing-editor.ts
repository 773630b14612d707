import type { WorkingCompany } from '@vandrel/company/identity';
import type { PartToSave } from '@vandrel/company/multi-part-save';
import { isRefusal, objection } from '@vandrel/framework/errors';
import { measured } from '@vandrel/framework/measured';
import { isEqual } from 'es-toolkit';
import { setupMultiPartSave } from '../steps/storing/setup-multi-part-save';
import { loadExemptReason } from './exemption';
import {
  type FilingDateOptions,
  filingDateOptions,
  recommendedValue,
  recommendedValueInYear,
} from './filing-dates';
import { changedFiling, type FilingForm, formOf } from './filing-form';
import { type ExemptReason, type FederalFiling, filingService } from './filing-service';
import type { Key } from './texts/en';

type Part = PartToSave<Key>;

/**
 * Loads and saves how a client files its federal taxes, and whether it is exempt from unemployment
 * tax. These are two records of the service.
 */
export class FederalFilingEditor {
  dates!: FilingDateOptions;
  reasons: readonly ExemptReason[] = [];
  private filing: FederalFiling | undefined = undefined;
  /** Undefined if the service refuses to load the exemption. It is then saved in any case. */
  private exemption: { reason?: string } | undefined = undefined;
  private readonly parts = setupMultiPartSave(() => this.read());
  private readonly client: { caid: string };

  constructor({ caid }: Pick<WorkingCompany, 'caid'>) {
    this.client = { caid };
  }

  /** Returns the first values of the form: the stored ones, or the recommended ones. */
  async open(): Promise<FilingForm> {
    const [reasons, checkDate] = await Promise.all([
      filingService.exemptReasons(this.client),
      filingService.firstCheckDate(this.client),
      this.read(),
    ]);
    this.reasons = reasons;
    this.dates = filingDateOptions(checkDate);
    return this.storedForm ?? { ...formOf({}, this.exemption?.reason), ...this.recommendedDates };
  }

  readonly loadCurrent = async (): Promise<FilingForm | undefined> => {
    await this.read();
    return this.storedForm;
  };
  isStored(form: FilingForm): boolean {
    return this.partsOf(form).every((part) => part.isStored());
  }
  readonly save = (form: FilingForm): Promise<void> =>
    measured(
      'CO_Taxes Federal Filing Screen Save',
      { category: 'CsoTaxesApp', tags: ['view', 'save', 'fedFiling'] },
      () => this.parts.store(this.partsOf(form)),
    );

  /**
   * Companies that file or pay once a year have no quarter or month stored. The recommended ones
   * are filled in, in case the user changes to another form.
   */
  private get storedForm(): FilingForm | undefined {
    if (!this.filing) return undefined;
    const form = formOf(this.filing, this.exemption?.reason);
    const { quarters, months } = this.dates;
    form.signingFilingQuarter ??= recommendedValueInYear(quarters, form.signingFilingYear)?.quarter;
    form.depositMonth ??= recommendedValueInYear(months, form.depositYear)?.month;
    return form;
  }
  private get recommendedDates() {
    const { years, quarters, months } = this.dates;
    const { month, year } = recommendedValue(months);
    const { quarter, year: filingYear } = recommendedValue(quarters);
    return {
      signingFilingYear: filingYear,
      signingFilingQuarter: quarter,
      taxYearW2And1099: recommendedValue(years),
      depositMonth: month,
      depositYear: year,
    };
  }
  private async read() {
    const [filing, exemption] = await Promise.all([
      filingService.filing(this.client),
      this.readExemption(),
    ]);
    this.filing = filing;
    this.exemption = exemption;
  }
  private async readExemption(): Promise<{ reason?: string } | undefined> {
    try {
      return { reason: await loadExemptReason(this.client.caid) };
    } catch (error) {
      // The taxes of a new client may not be set up yet.
      if (!isRefusal(error)) throw error;
      return undefined;
    }
  }

  private partsOf(form: FilingForm): Part[] {
    const filing = changedFiling(this.filing ?? {}, form);
    const reasonName = form.exemptFromFUTA ? form.exemptFromFUTAReason : undefined;
    return [
      {
        text: 'setup.filing.part.filing',
        isStored: () =>
          Object.entries(filing).every(([field, value]) =>
            isEqual(value, this.filing?.[field as keyof FederalFiling] ?? ''),
          ),
        store: async () => {
          await filingService.saveFiling(this.client, filing);
          this.filing = filing;
        },
      },
      {
        text: 'setup.filing.part.exemption',
        isStored: () => this.exemption !== undefined && this.exemption.reason === reasonName,
        store: async () => {
          const reason = this.reasons.find(
            ({ exemptReasonName }) => exemptReasonName === reasonName,
          );
          if (reasonName !== undefined && !reason) throw objection('setup.filing.reasonMissing');
          await filingService.saveExemption(this.client, {
            isExempt: reasonName !== undefined,
            ...(reason && { reason }),
          });
          this.exemption = { reason: reasonName };
        },
      },
    ];
  }
}
