import { settingsRights } from '@vandrel/company/codes';
import {
  IMPORT_ERROR_RESOLVED,
  type ImportDocument,
  type ImportFile,
  importService,
} from '@vandrel/company/imports';
import { DataError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { rightsOf } from '@vandrel/framework/rights';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Steps, type StepView } from '@vandrel/framework/steps';
import { toast } from '@vandrel/framework/toasts';
import { quon } from '@vandrel/quon/quon';
import { memoize } from 'es-toolkit';
import { importAnalytics } from './import-analytics';
import { recentFileList } from './imported-files';
import { importType, type Upload, Uploads } from './uploads';

const views = {
  import: { load: () => import('./import-view').then(({ ImportView }) => ImportView) },
  history: { load: () => import('./history-view').then(({ HistoryView }) => HistoryView) },
  mapping: { load: () => import('./mapping-view').then(({ MappingView }) => MappingView) },
  review: { load: () => import('./review-view').then(({ ReviewView }) => ReviewView) },
} as const satisfies Record<string, StepView<string>>;
export type ImportViewId = keyof typeof views;

/** A row of an imported file that was corrected, either here or on another screen. */
export interface ResolvedError {
  importFileId?: string;
  rowId?: number;
}

/**
 * Controls the import of a company's addresses: the uploaded files, the assignment of their
 * columns, and the review of the results.
 */
export class AddressImport {
  readonly steps = new Steps<ImportViewId>({
    address: 'addressImport',
    views,
    way: () => [],
    enter: (wished = 'import', { subjectId, company }) => {
      if (!company)
        throw new DataError(
          `Unable to determine the caid for the ${isStaff() ? 'internal' : 'external'} user`,
        );
      this.caid = company.caid;
      return this.find(wished, subjectId);
    },
  });
  readonly uploads = new Uploads();
  readonly recent = recentFileList();
  /** The document whose columns the user is assigning. */
  document: ImportDocument | undefined = undefined;
  /** The file that is reviewed. `cameFrom` is the view from which it was opened. */
  file: ImportFile | undefined = undefined;
  cameFrom: 'import' | 'history' = 'import';
  caid = '';
  private readonly beginningOf = memoize((_documentId: string) => new IdempotentRequest());

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    return [...this.steps.connect(place), quon.bus.on(IMPORT_ERROR_RESOLVED, this.resolve)];
  }

  openMapping({ id }: ImportDocument): void {
    void this.steps.open(id, 'mapping');
  }
  openReview(file: ImportFile): void {
    importAnalytics.review(file.errorCount ?? 0);
    this.cameFrom = this.steps.shown?.id === 'history' ? 'history' : 'import';
    this.file = file;
    void this.steps.open(file.id, 'review');
  }

  /** Starts the import with the columns of a saved mapping. */
  publish({ document }: Upload): Promise<void> {
    const { id: documentId } = document!;
    return this.begin(document!, false, () =>
      importService.publishImport({ caid: this.caid, importType, documentId }),
    );
  }
  /** Starts the import. The service then reads the file in the background. */
  async begin(
    { id }: ImportDocument,
    isMatched: boolean,
    send: () => Promise<unknown>,
  ): Promise<void> {
    const isThere = async () =>
      (await importService.getImportedFiles({ caid: this.caid, importType })).rows.some(
        (file) => file.id === id,
      );
    await this.beginningOf(id).send(send, isThere);
    importAnalytics.begin(isMatched);
    this.uploads.drop(this.uploads.uploads.find(({ document }) => document?.id === id));
    void this.recent.again();
    await toast('company.imports.begun');
  }

  /**
   * Finds the view to open after a reload. An imported file is loaded again. A file that was only
   * uploaded has to be chosen again.
   */
  private async find(wished: ImportViewId, of: string | undefined): Promise<ImportViewId> {
    if (wished === 'history') {
      const { imports } = await rightsOf(this.caid, settingsRights);
      return imports.enableFull ? wished : 'import';
    }
    if (wished === 'mapping') {
      this.document = this.uploads.documentOf(of);
      return this.document ? wished : 'import';
    }
    if (wished === 'review' && this.file?.id !== of) {
      const { rows } = await importService.getImportedFiles({
        caid: this.caid,
        importType,
        include: 'COUNTS',
      });
      this.file = rows.find(({ id }) => id === of);
    }
    return wished === 'review' && !this.file ? 'import' : wished;
  }

  private resolve({ importFileId = '' }: ResolvedError) {
    if (this.file?.id !== importFileId) return;
    const errorCount = Math.max(0, (this.file.errorCount ?? 0) - 1);
    this.file = {
      ...this.file,
      errorCount,
      status: errorCount > 0 ? 'COMPLETED_WITH_ERRORS' : 'COMPLETED',
    };
  }
}
