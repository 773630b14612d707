import { type ImportDocument, importService } from '@vandrel/company/imports';
import { isMissing } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { type FileFault, faultsOfFile, faultsOfRejection } from './file-check';
import { importAnalytics } from './import-analytics';

export const importType = 'addresses';

/** A file that somebody has chosen, on its way to the platform or there already. */
export class Upload {
  /** Several may have the same name: a refused one is corrected, and chosen again. */
  readonly id = crypto.randomUUID();
  state: 'sending' | 'there' | 'refused' = 'sending';
  errors: readonly FileFault[] = [];
  /** Once the platform has it. */
  document: ImportDocument | undefined = undefined;

  constructor(readonly file: File) {
    observed(this);
  }

  async send(caid: string): Promise<void> {
    this.errors = faultsOfFile(this.file);
    if (this.errors.length > 0) return this.settle('refused');
    this.state = 'sending';
    const form = new FormData();
    form.set('file', this.file);
    try {
      const document = await importService.upload({ caid, importType }, form);
      importAnalytics.upload('Success');
      this.settle('there', [], document);
    } catch (error) {
      Tracker.errors.log(error);
      importAnalytics.upload('Fail');
      this.settle('refused', faultsOfRejection(error));
    }
  }

  private settle(state: Upload['state'], errors = this.errors, document?: ImportDocument) {
    Object.assign(this, { state, errors, document });
  }
}

/** The files that wait to be imported. */
export class Uploads {
  uploads: readonly Upload[] = [];
  constructor() {
    observed(this);
  }

  add(caid: string, files: readonly File[]): void {
    const added = files.map((file) => new Upload(file));
    this.uploads = [...this.uploads, ...added];
    for (const upload of added) void upload.send(caid);
  }
  documentOf(id: string | undefined): ImportDocument | undefined {
    return this.uploads.find(({ document }) => document?.id === id)?.document;
  }
  /** Takes it off the platform, too, if it has come that far. There it is only imported when somebody says so: one that it doesn’t know never is. */
  async remove(caid: string, upload: Upload): Promise<void> {
    const { document } = upload;
    if (document)
      await importService.removeFile({ caid, importType, documentId: document.id }).catch((error) => {
        if (!isMissing(error)) throw error;
      });
    this.drop(upload);
  }
  /** It is being imported, or is gone. */
  drop(upload: Upload | undefined): void {
    this.uploads = this.uploads.filter((one) => one !== upload);
  }
}
