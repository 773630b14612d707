import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { logAndSwallow } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import type { CompanyDrawerContext } from '../shared/drawers';
import {
  type AddedEmployee,
  checkSpreadsheet,
  downloadCensusTemplate,
  importSpreadsheet,
  mayOnlyLook,
} from './census-service';
import type { FileFindings } from './refusals';

/** True if all employees in the file are already in the plan, and there are no other errors. */
export const isAlreadyImported = ({ totalValidImports, fileFaults, rowFaults }: FileFindings) =>
  totalValidImports === 0 &&
  fileFaults.length === 0 &&
  rowFaults.some(({ id }) => id.endsWith('taxPayerId.NotUnique')) &&
  rowFaults.every(({ id }) => id.endsWith('NotUnique'));

/**
 * Imports new employees from a spreadsheet. The file is checked when it is chosen, and saved only
 * once.
 */
export class FileImport {
  static readonly messages = 'census.file';
  file: File | undefined = undefined;
  /** True if the user clicked save without choosing a file. */
  isFileMissing = false;
  findings: FileFindings | undefined = undefined;
  addedEmployees: AddedEmployee | undefined = undefined;
  readonly drawer = new DrawerBase<CompanyDrawerContext>();
  readonly downloading = new Action(
    () => downloadCensusTemplate(this.company),
    FileImport.messages,
  );
  readonly checking = new Action(() => this.check(), FileImport.messages);
  readonly saving = new Action(() => this.send(), {
    id: FileImport.messages,
    about: 'census.file',
  });
  private request = new IdempotentRequest();

  constructor() {
    observed(this);
  }
  connect({ id }: Place): void {
    void this.drawer.register(this, { id });
  }

  get company(): CompanyDrawerContext['company'] {
    return this.drawer.context!.company;
  }
  get isBusy(): boolean {
    return this.checking.isRunning || this.saving.isRunning;
  }
  get isFaulty(): boolean {
    return this.findings !== undefined && this.findings.totalErrors > 0;
  }

  choose([file]: readonly File[]): void {
    this.file = file;
    this.isFileMissing = false;
    this.findings = undefined;
    this.request = new IdempotentRequest();
    void this.checking.run();
  }
  remove(): void {
    this.file = undefined;
    this.findings = undefined;
  }
  save(): void {
    this.isFileMissing = !this.file;
    const canSave = this.file && !this.isBusy && !this.isFaulty && !this.addedEmployees;
    if (canSave && !mayOnlyLook()) void this.saving.run();
  }
  leave(): void {
    void this.drawer.goBack(undefined, 'cancel').catch(logAndSwallow('The user stays.'));
  }

  private async check() {
    this.findings = await checkSpreadsheet(this.company, this.file!);
  }
  private async send() {
    const { company, file } = this;
    if (!this.findings) await this.check();
    if (this.isFaulty) return;
    // Stays undefined if the response was lost, but the employees were added.
    let answer: (FileFindings & AddedEmployee) | undefined;
    const add = async () => {
      answer = await importSpreadsheet(company, file!);
    };
    const isAdded = async () => isAlreadyImported(await checkSpreadsheet(company, file!));
    await this.request.send(add, isAdded);
    if (answer && answer.totalErrors > 0) this.findings = answer;
    else this.addedEmployees = { confirmationNumber: answer?.confirmationNumber };
  }
}
