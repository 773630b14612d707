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
import { loadRights } from '@vandrel/framework/rights';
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
      return this.viewToOpen(wished, subjectId);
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
  private readonly requestFor = memoize((_documentId: string) => new IdempotentRequest());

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
    this.cameFrom = this.steps.currentStep?.id === 'history' ? 'history' : 'import';
    this.file = file;
    void this.steps.open(file.id, 'review');
  }

  /** Starts the import with the columns of a saved mapping. */
  publish({ document }: Upload): Promise<void> {
    const { id: documentId } = document!;
    const send = () => importService.publishImport({ caid: this.caid, importType, documentId });
    return this.begin(document!, { send, isMatched: false });
  }
  /**
   * Starts the import. The service then reads the file in the background. `isMatched`: true if the
   * user has assigned the columns, and not used a saved mapping.
   */
  async begin(
    { id }: ImportDocument,
    { send, isMatched }: { send: () => Promise<unknown>; isMatched: boolean },
  ): Promise<void> {
    const hasBegun = async () => {
      const { rows } = await importService.getImportedFiles({ caid: this.caid, importType });
      return rows.some((file) => file.id === id);
    };
    await this.requestFor(id).send(send, hasBegun);
    importAnalytics.begin(isMatched);
    this.uploads.dropDocument(id);
    void this.recent.reload();
    await toast('company.imports.begun');
  }

  /**
   * Finds the view to open after a reload. An imported file is loaded again. A file that was only
   * uploaded has to be chosen again.
   */
  private async viewToOpen(
    wished: ImportViewId,
    subjectId: string | undefined,
  ): Promise<ImportViewId> {
    if (wished === 'history') {
      const { imports } = await loadRights(this.caid, settingsRights);
      return imports.enableFull ? wished : 'import';
    }
    if (wished === 'mapping') {
      this.document = this.uploads.documentOf(subjectId);
      return this.document ? wished : 'import';
    }
    if (wished === 'review') {
      if (this.file?.id !== subjectId) this.file = await this.loadFile(subjectId);
      return this.file ? wished : 'import';
    }
    return wished;
  }
  private async loadFile(fileId: string | undefined): Promise<ImportFile | undefined> {
    const { rows } = await importService.getImportedFiles({
      caid: this.caid,
      importType,
      include: 'COUNTS',
    });
    return rows.find(({ id }) => id === fileId);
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
