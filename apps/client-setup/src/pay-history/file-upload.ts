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
const emptyForm: UploadForm = { files: [], categories: [], policyEndDate: '' };

/**
 * Uploads the picked files one by one. If a response is lost, the file isn't uploaded a second
 * time.
 */
export class FileUpload {
  readonly edit = new EditForm<UploadForm>({
    start: emptyForm,
    save: (upload) =>
      measured(
        'Prior Payroll App: Update customer status',
        { category: 'CsoPayrollApp', tags: ['view', 'save', 'uploadScreen'] },
        () => this.send(upload),
      ),
    nextRecord: () => emptyForm,
    toast: 'setup.files.sent',
  });
  /** The error text for each file that couldn't be uploaded. */
  private readonly failures = observable.map<File, string>([], { deep: false });
  private readonly requests = new WeakMap<File, IdempotentRequest>();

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
        this.failures.set(file, errorTextOf(error));
      }
    }
    if (this.failures.size > 0) throw objection('setup.files.notSent', this.failures.size);
  }

  private async sendOne(file: File, upload: UploadForm) {
    const request = this.requests.get(file) ?? new IdempotentRequest();
    this.requests.set(file, request);
    // Compares the size, too. A file of another quarter may have the same name.
    const isSameFile = ({ name, size = file.size }: UploadedFile) =>
      name === file.name && size === file.size;
    const isUploaded = async () => {
      const files = await historyService.files({ caid: this.caid });
      return files.some(isSameFile);
    };
    await request.send(
      () => historyService.upload({ caid: this.caid }, formOf(file, upload)),
      isUploaded,
    );
  }
}

function errorTextOf(error: unknown): string {
  const fault = uploadFault(error);
  if (fault) return `qel.core.upload.${fault}`;
  const [message] = (error as RemoteOperationError).messageGroup?.messages ?? [];
  return message ? messageTextOf(message) : ('setup.files.failed' satisfies Key);
}

function formOf(file: File, { categories, policyEndDate }: UploadForm): FormData {
  const form = new FormData();
  form.append('file', file, file.name);
  for (const category of categories) form.append('categoryType', category);
  if (categories.some(isPolicy)) form.append('policyEndDate', policyEndDate);
  return form;
}
