import type { Day } from '@vandrel/core/day';
import { EditForm } from '@vandrel/framework/edit-form';
import { objection, type RemoteOperationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { measured } from '@vandrel/framework/measured';
import { messageTextOf } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { uploadFault } from '@vandrel/framework/upload';
import { without } from 'es-toolkit';
import { observable } from 'mobx';
import { historyService, isPolicy, type UploadedFile } from './history-service';
import type { Key } from './texts/en';

export interface UploadForm {
  files: readonly File[];
  /** The `categoryType`s of the data in the files. */
  categories: readonly string[];
  /** The last day of the insurance policy, if the files contain one. */
  policyEndDate: Day;
}
const nothing: UploadForm = { files: [], categories: [], policyEndDate: '' };

/**
 * Uploads the picked files one by one. If a response is lost, the file isn't uploaded a second
 * time.
 */
export class FileUpload {
  readonly edit = new EditForm<UploadForm>({
    start: nothing,
    save: (upload) =>
      measured(
        'Prior Payroll App: Update customer status',
        { category: 'CsoPayrollApp', tags: ['view', 'save', 'uploadScreen'] },
        () => this.send(upload),
      ),
    next: () => nothing,
    toast: 'setup.files.sent',
  });
  /** The error text for each file that couldn't be uploaded. */
  private readonly failures = observable.map<File, string>([], { deep: false });
  private readonly entries = new WeakMap<File, IdempotentRequest>();

  constructor(private readonly caid: string) {
    observed(this);
  }

  failureOf(file: File): string | undefined {
    return this.failures.get(file);
  }
  remove(file: File): void {
    this.failures.delete(file);
    this.edit.change({ files: without(this.edit.value.files, file) });
  }

  async send(upload: UploadForm): Promise<void> {
    const { files, categories } = upload;
    if (categories.length === 0) throw objection('setup.files.categoryMissing');
    this.failures.clear();
    for (const file of files) {
      // The user has removed this file while the others were uploaded.
      if (!this.edit.value.files.includes(file)) continue;
      try {
        await this.sendOne(file, upload);
        this.remove(file);
      } catch (error) {
        Tracker.errors.log(error);
        this.fail(file, error);
      }
    }
    if (this.failures.size > 0) throw objection('setup.files.notSent', this.failures.size);
  }

  private async sendOne(file: File, upload: UploadForm) {
    const entry = this.entries.get(file) ?? new IdempotentRequest();
    this.entries.set(file, entry);
    // Compares the size, too. A file of another quarter may have the same name.
    const isIt = ({ name, size = file.size }: UploadedFile) =>
      name === file.name && size === file.size;
    const isThere = async () => {
      const files = await historyService.files({ caid: this.caid });
      return files.some(isIt);
    };
    await entry.send(
      () => historyService.upload({ caid: this.caid }, formOf(file, upload)),
      isThere,
    );
  }
  private fail(file: File, error: unknown) {
    const fault = uploadFault(error);
    const [message] = (error as RemoteOperationError).messageGroup?.messages ?? [];
    this.failures.set(
      file,
      fault
        ? `qel.core.upload.${fault}`
        : message
          ? messageTextOf(message)
          : ('setup.files.failed' satisfies Key),
    );
  }
}

function formOf(file: File, { categories, policyEndDate }: UploadForm): FormData {
  const form = new FormData();
  form.append('file', file, file.name);
  for (const category of categories) form.append('categoryType', category);
  if (categories.some(isPolicy)) form.append('policyEndDate', policyEndDate);
  return form;
}
