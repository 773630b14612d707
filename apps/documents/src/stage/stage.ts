import {
  type ClientSelectionItem,
  GlobalStateService,
  isLinked,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { loadRights } from '@vandrel/framework/rights';
import { Steps } from '@vandrel/framework/steps';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { mapValues } from 'es-toolkit';
import { type ComponentType, createContext, useContext } from 'react';
import { isToFillIn } from '../data/asked-action';
import { CategoryService } from '../data/category-service';
import { documentAdministrationRight, hasLightEdition } from '../data/codes';
import type { ViewType } from '../data/documents-service';
import type { ListFigures } from '../data/list-figures';
import type { DocumentRecord } from '../data/records';

/** What can be opened in place of the application's first list. */
export type StageView = 'library' | 'document' | 'values' | 'form' | 'makeForm' | 'editForm';

/**
 * What another application passes to open a document. The user returns to that application
 * afterwards.
 */
export interface DocumentOpenContext {
  sourceApplication: 'ONBOARDING' | 'MY_DOCS' | 'TASKS_EMP';
  /** The document to open. If missing, the list opens. */
  fileData?: DocumentRecord;
  originViewType: ViewType;
  taskType?: 'ONBOARDING_DOCUMENTS' | 'PEO_DOCUMENTS';
  weid?: string;
  caid?: string;
}

/** The open document, and the list that it was opened from. */
export interface OpenedDocument {
  document: DocumentRecord;
  view: ViewType;
  /** The name of the category. */
  category?: string;
  isEdited?: boolean;
  /**
   * The application that has opened the document. It gets `taskType` back when the user returns.
   */
  from?: Pick<DocumentOpenContext, 'sourceApplication' | 'taskType'>;
}

interface Kept extends OpenedDocument {
  /** The id under which the document was opened. It may have a new id since. */
  of: string;
}
const screenStateName = 'documents.opened';

/** The current view of a documents application. */
export class DocumentsStage {
  openedDocument: OpenedDocument | undefined = undefined;
  /** Returns the counts and filters of the visible list, for analytics events outside the list. */
  figures: (() => ListFigures) | undefined = undefined;
  readonly steps: Steps<StageView, DocumentOpenContext>;
  private nextDocument: OpenedDocument | undefined = undefined;
  private place: Place | undefined = undefined;
  private isHere = () => true;

  constructor(views: Record<StageView, () => Promise<ComponentType>>) {
    this.steps = new Steps<StageView, DocumentOpenContext>({
      address: 'documents',
      views: mapValues(views, (load) => ({ load })),
      way: () => [],
      launch: ({ fileData }) => ({ subjectId: fileData?.id, step: fileData && 'document' }),
      enter: async (wished, { subjectId, company, context }) => {
        if (wished === 'makeForm') {
          const isAllowed = await mayAdd(company);
          return isAllowed ? wished : undefined;
        }
        if (!wished || wished === 'library') return wished;
        return this.enter(wished, subjectId, context);
      },
    });
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.isHere = stillHereCheck();
    // Colleagues may change the categories, so they are loaded again the next time.
    return [...this.steps.connect(place), () => inject(CategoryService).forget()];
  }

  /** Called by the visible list. */
  setFigures(figures: () => ListFigures): void {
    this.figures = figures;
  }
  open(opened: OpenedDocument): void {
    this.nextDocument = opened;
    void this.steps.open(opened.document.id, 'document');
  }
  /** Switches between the custom fields of a form and the form itself. */
  async turnTo(view: 'values' | 'form'): Promise<void> {
    this.nextDocument = this.openedDocument;
    await this.steps.open(this.openedDocument?.document.id, view);
  }
  makeForm(): void {
    void this.steps.open(undefined, 'makeForm');
  }
  openLibrary(): void {
    void this.steps.open(undefined, 'library');
  }

  /** Returns to the list, or to the application that has opened the document. */
  async leave(): Promise<void> {
    if (!this.isHere()) return;
    const { view, from } = this.openedDocument ?? {};
    if (!from) {
      await this.steps.open(undefined, view === 'LIBRARY' ? 'library' : undefined);
      return;
    }
    await inject(GlobalStateService).setState(
      { app: from.sourceApplication },
      { appContext: { taskType: from.taskType } },
    );
  }

  /**
   * Replaces the open document, for example when the user gets their own copy by acknowledging it.
   */
  replace(document: DocumentRecord): void {
    this.keep({ ...this.openedDocument!, document }, this.steps.place.subjectId!);
  }

  /** Returns the view that shows the document `id`, or undefined if it can't be opened. */
  private enter(
    wished: StageView,
    id: string | undefined,
    context: DocumentOpenContext | undefined,
  ): StageView | undefined {
    const fromOtherApplication = context && !isLinked(context) ? openedBy(context) : undefined;
    const fromList = this.nextDocument?.document.id === id ? this.nextDocument : undefined;
    const kept = this.place && keptScreenState<Kept>(screenStateName, this.place);
    const fromBefore = kept?.of === id ? kept : undefined;
    const opened = fromOtherApplication ?? fromList ?? fromBefore;
    this.nextDocument = undefined;
    // A document can't be loaded by its id alone. A link that contains only the id opens the list.
    if (!opened || id === undefined) return undefined;
    this.keep(opened, id);
    const { document, view, isEdited } = opened;
    if (isEdited) return 'editForm';
    if (view !== 'MY_DOCS' || !isToFillIn(document)) return 'document';
    // Custom fields come first, as their values are then filled into the form.
    const hasCustomFields = document.workerEditableCustomFieldIndicator === true;
    return hasCustomFields && wished !== 'form' ? 'values' : 'form';
  }

  private keep({ document, view, category, isEdited, from }: OpenedDocument, of: string) {
    const opened: OpenedDocument = { document, view, category, isEdited, from };
    this.openedDocument = opened;
    if (this.place) keepScreenState(screenStateName, this.place, { ...opened, of } satisfies Kept);
  }
}

/** Users can also reach this page by its address, without the button that checks their rights. */
async function mayAdd(company: ClientSelectionItem | undefined): Promise<boolean> {
  if (!company || hasLightEdition(company.getClientPlatformGroup().configurations)) return false;
  const { documents } = await loadRights(company.caid, { documents: documentAdministrationRight });
  return documents.isEnabled;
}

const openedBy = ({
  fileData,
  originViewType,
  sourceApplication,
  taskType,
  weid,
}: DocumentOpenContext): OpenedDocument | undefined =>
  fileData && {
    // The other application knows whose document it is. The document itself may have no `weId`, or
    // that of the first signer.
    document: { ...fileData, ...(weid && { weId: weid }) },
    view: originViewType,
    from: { sourceApplication, taskType },
  };

export const StageContext = createContext<DocumentsStage | undefined>(undefined);
export const useDocumentsStage = () => useContext(StageContext)!;
