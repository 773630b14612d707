import { type ImportDocument, importService } from '@vandrel/company/imports';
import { isMissing } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { type FileFault, faultsOfFile, faultsOfRejection } from './file-check';
import { importAnalytics } from './import-analytics';

export const importType = 'addresses';

/** A file that the user has chosen. It is being uploaded, or already uploaded. */
export class Upload {
  /** File names aren't unique here: a refused file may be corrected and chosen again. */
  readonly id = crypto.randomUUID();
  state: 'sending' | 'there' | 'refused' = 'sending';
  errors: readonly FileFault[] = [];
  /** Undefined until the file is uploaded. */
  document: ImportDocument | undefined = undefined;

  constructor(readonly file: File) {
    observed(this);
  }

  async send(caid: string): Promise<void> {
    this.errors = faultsOfFile(this.file);
    if (this.errors.length > 0) {
      this.state = 'refused';
      return;
    }
    const form = new FormData();
    form.set('file', this.file);
    try {
      const document = await importService.upload({ caid, importType }, form);
      importAnalytics.upload('Success');
      this.settle({ state: 'there', document });
    } catch (error) {
      Tracker.errors.log(error);
      importAnalytics.upload('Fail');
      this.settle({ state: 'refused', errors: faultsOfRejection(error) });
    }
  }

  private settle(result: Partial<Pick<Upload, 'state' | 'errors' | 'document'>>) {
    Object.assign(this, result);
  }
}

/** The files that wait to be imported. */
export class Uploads {
  all: readonly Upload[] = [];
  constructor() {
    observed(this);
  }

  add(caid: string, files: readonly File[]): void {
    const added = files.map((file) => new Upload(file));
    this.all = [...this.all, ...added];
    for (const upload of added) void upload.send(caid);
  }
  documentOf(id: string | undefined): ImportDocument | undefined {
    return this.all.find(({ document }) => document?.id === id)?.document;
  }
  /**
   * Removes a file, and deletes it from the service if it was uploaded. The service only imports a
   * file on request, so one that stays there does no harm.
   */
  async remove(caid: string, upload: Upload): Promise<void> {
    const { document } = upload;
    if (document)
      await importService
        .removeFile({ caid, importType, documentId: document.id })
        .catch((error) => {
          if (!isMissing(error)) throw error;
        });
    this.all = this.all.filter((one) => one !== upload);
  }
  /** Removes a file from the list, because its import has started. */
  dropDocument(id: string): void {
    this.all = this.all.filter(({ document }) => document?.id !== id);
  }
}
