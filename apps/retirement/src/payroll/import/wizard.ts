import type { Day } from '@vandrel/core/day';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { list } from '@vandrel/framework/list';
import { agreedTo } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { isEqual } from 'es-toolkit';
import { reaction } from 'mobx';
import { createContext, useContext } from 'react';
import { retirementApps } from '../../shared/codes';
import type { ImportReview, SelectableEmployee } from '../../shared/contribution-records';
import type { CurrentSelection } from '../../shared/current-selection';
import { dayText } from '../../shared/typed-cell';
import { ids } from '../ids';
import { loadNewPayrollFacts } from '../payrolls';
import type { Key } from '../texts/en';
import { payrollImportService } from './import-service';
import { type PayrollImport, PayrollImports, type SubmissionType } from './payroll-import';
import { selectableColumns } from './selectable';

export type StepName = 'upload' | 'select' | 'entries' | 'review';

const numbersOf = (people: readonly { employeeNumber: number }[]) =>
  people.map(({ employeeNumber }) => employeeNumber);

/** The steps for sending a payroll. The import itself continues when the user leaves them. */
export class ImportWizard {
  readonly payroll: PayrollImport;
  readonly steps: Steps<StepName>;
  /** The employees who can be selected. */
  readonly people = list<SelectableEmployee>()({
    key: ({ employeeNumber }) => `${employeeNumber}`,
    subject: () => this.current.company.companyId,
    load: () => this.loadPeople(),
    columns: selectableColumns,
    sortedBy: 'name',
    select: 'many',
    size: 10,
    sizes: [10, 50, 200],
  });
  private allPeople?: readonly SelectableEmployee[];

  constructor(readonly current: CurrentSelection) {
    const payroll = inject(PayrollImports).importOf(current);
    this.payroll = payroll;
    const isOfType = (type: SubmissionType) => () => payroll.draft?.submissionType === type;
    this.steps = new Steps<StepName>({
      address: 'payrollImport',
      views: {
        upload: {
          text: 'retirement.import.payroll.step.upload',
          load: () => import('./upload-step').then(({ UploadStep }) => UploadStep),
          isPart: isOfType('file'),
          faults: () => this.faultOfFile,
        },
        select: {
          text: 'retirement.import.payroll.step.select',
          load: () => import('./select-step').then(({ SelectStep }) => SelectStep),
          isPart: isOfType('people'),
          faults: () => !payroll.isUsable,
        },
        entries: {
          text: 'retirement.import.payroll.step.entries',
          load: () => import('./entries-step').then(({ EntriesStep }) => EntriesStep),
          faults: () =>
            payroll.incomplete.length > 0
              ? ('retirement.import.payroll.incomplete' satisfies Key)
              : undefined,
        },
        review: {
          text: 'retirement.import.payroll.step.review',
          load: () => import('./review-step').then(({ ReviewStep }) => ReviewStep),
        },
      },
      enter: async (requestedStep) => {
        await payroll.resume();
        if (requestedStep && this.steps.way.includes(requestedStep)) return requestedStep;
        if (payroll.draft?.submissionType === 'file') return 'upload';
        return payroll.isUsable ? 'entries' : 'select';
      },
    });
  }

  connect(place: Place) {
    // Opens the next step when the import is ready, if the user is still waiting for it.
    const stopReaction = reaction(
      () => this.payroll.isRunning,
      (isRunning) => {
        const isWaiting = this.steps.currentStep?.id === 'select';
        if (!isRunning && this.payroll.isUsable && isWaiting) void this.steps.next();
      },
    );
    return [stopReaction, this.payroll.watch(), ...this.steps.connect(place)];
  }

  /**
   * Starts the import for the selected employees. If they haven't changed, it only opens the next
   * step.
   */
  async importPeople(): Promise<void> {
    const { payroll } = this;
    const selectedPeople = this.allPeople!.filter((person) => this.people.isTicked(person));
    const selectedNumbers = numbersOf(selectedPeople);
    const isUnchanged = isEqual(new Set(selectedNumbers), new Set(numbersOf(payroll.employees)));
    if (payroll.isUsable && isUnchanged) return this.steps.next();
    // Corrections are sent again for the new selection, as far as they still apply.
    const canImport = payroll.isUsable || (await payroll.askToDismiss());
    if (canImport) await payroll.importPeople(selectedNumbers);
  }
  async changeDate(checkDate: string): Promise<void> {
    this.payroll.changeDate(checkDate);
    await this.steps.show(this.steps.way[0]);
  }

  /** Returns what will be sent. Returns null if there is no bank account. */
  async review(): Promise<ImportReview | null> {
    const { payroll, current } = this;
    const [review] = await Promise.all([
      payrollImportService.review(current, payroll.draft!.importId!),
      payroll.refresh(),
    ]);
    if (!review) void this.tellMissingBank();
    return review;
  }
  /**
   * Sends the payroll. If a colleague has sent one for this day in the meantime, the user is asked
   * first.
   */
  async send(): Promise<void> {
    const { payroll, current } = this;
    const { checkDate } = payroll.draft!;
    const { priorCheckDates = [] } = await loadNewPayrollFacts(current.company);
    const isRepeated = priorCheckDates.includes(checkDate);
    const isConfirmed = !isRepeated || (await askToRepeat(checkDate));
    if (isConfirmed) await payroll.submit();
  }
  private async tellMissingBank() {
    const question = {
      header: 'retirement.import.payroll.review.missingBank.title',
      text: 'retirement.import.payroll.review.missingBank.description',
      actions: [
        {
          actionId: 'close',
          actionName: 'retirement.import.payroll.review.missingBank.close',
          isDefault: true,
        },
      ],
      autoId: ids.IMPORT_PAYROLL.MISSING_BANK,
    };
    const { value } = await inject(IVandrelDialogService).ask(question, { variant: 'danger' })
      .closePromise;
    if (value) openApp(retirementApps.payroll);
  }

  private get faultOfFile(): Key | undefined {
    const { payroll } = this;
    if (payroll.isUsable) return undefined;
    if (payroll.isRunning) return 'retirement.import.payroll.upload.running';
    return payroll.status
      ? 'retirement.import.payroll.upload.rejected'
      : 'retirement.import.payroll.upload.missing';
  }

  private async loadPeople() {
    const people = await payrollImportService.selectablePeople(this.current);
    const isFirstLoad = this.allPeople === undefined;
    if (isFirstLoad) this.people.tick(this.initiallySelected(people));
    this.allPeople = people;
    return people;
  }
  /** Returns the employees in the import, or those in the last payroll if there is none yet. */
  private initiallySelected(people: readonly SelectableEmployee[]) {
    const importedNumbers = numbersOf(this.payroll.employees);
    if (importedNumbers.length === 0) return people.filter(({ selected }) => selected === true);
    return people.filter(({ employeeNumber }) => importedNumbers.includes(employeeNumber));
  }
}

const askToRepeat = (checkDate: Day) =>
  agreedTo({
    id: 'retirement.payroll.repeat',
    header: 'retirement.import.payroll.repeat',
    text: 'retirement.import.payroll.repeat.text',
    args: [dayText(checkDate)],
    yes: 'retirement.import.payroll.submit',
  });

export const WizardContext = createContext<ImportWizard | undefined>(undefined);
/** Only available inside the steps of the import. */
export const useImportPayroll = (): ImportWizard => useContext(WizardContext)!;
