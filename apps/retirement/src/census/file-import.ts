import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { logAndSwallow } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { SingleEntry } from '@vandrel/framework/sent-once';
import type { CompanyContext } from '../shared/drawers';
import { type Added, mayOnlyLook, readSpreadsheet, saveTemplate } from './census-service';
import type { FileFindings } from './refusals';

/** Everybody in it is in the plan by now, and nothing else is wrong with them. */
export const isKnown = ({ totalValidImports, fileFaults, rowFaults }: FileFindings) =>
  totalValidImports === 0 &&
  fileFaults.length === 0 &&
  rowFaults.some(({ id }) => id.endsWith('taxPayerId.NotUnique')) &&
  rowFaults.every(({ id }) => id.endsWith('NotUnique'));

/** A spreadsheet with new people: looked at as soon as it is chosen, and saved once. */
export class FileImport {
  static readonly messages = 'census.file';
  file: File | undefined = undefined;
  /** Somebody has wanted to save nothing. */
  isMissing = false;
  findings: FileFindings | undefined = undefined;
  added: Added | undefined = undefined;
  readonly drawer = new DrawerBase<CompanyContext>();
  readonly fetching = new Action(() => saveTemplate(this.company), FileImport.messages);
  readonly reading = new Action(() => this.read(), FileImport.messages);
  readonly saving = new Action(() => this.send(), {
    id: FileImport.messages,
    about: 'census.file',
  });
  private entry = new SingleEntry();

  constructor() {
    observed(this);
  }
  connect({ id }: Place): void {
    void this.drawer.register(this, { id });
  }

  get company(): CompanyContext['company'] {
    return this.drawer.context!.company;
  }
  get isBusy(): boolean {
    return this.reading.isOn || this.saving.isOn;
  }
  get isFaulty(): boolean {
    return this.findings !== undefined && this.findings.totalErrors > 0;
  }

  choose([file]: readonly File[]): void {
    this.file = file;
    this.isMissing = false;
    this.findings = undefined;
    this.entry = new SingleEntry();
    void this.reading.run();
  }
  remove(): void {
    this.file = undefined;
    this.findings = undefined;
  }
  save(): void {
    this.isMissing = !this.file;
    if (this.file && !this.isBusy && !this.isFaulty && !this.added && !mayOnlyLook()) void this.saving.run();
  }
  leave(): void {
    void this.drawer.goBack(undefined, 'cancel').catch(logAndSwallow('The user stays.'));
  }

  private async read() {
    this.findings = await readSpreadsheet(this.company, this.file!, true);
  }
  private async send() {
    const { company, file } = this;
    if (!this.findings) await this.read();
    if (this.isFaulty) return;
    let answer: (FileFindings & Added) | undefined;
    const add = async () => {
      answer = await readSpreadsheet(company, file!, false);
    };
    await this.entry.send(add, async () => isKnown(await readSpreadsheet(company, file!, true)));
    if (answer && answer.totalErrors > 0) this.findings = answer;
    else this.added = { confirmationNumber: answer?.confirmationNumber };
  }
}
