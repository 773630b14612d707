import { type ClientSelectionItem, GlobalStateService, isLinked } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { rightsOf } from '@vandrel/framework/rights';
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

/** Beside the list that an application begins with. */
export type StageView = 'library' | 'document' | 'values' | 'form' | 'makeForm' | 'editForm';

/** With this, another application opens one document, and has its user back once they are done. */
export interface DocumentOpenContext {
  sourceApplication: 'ONBOARDING' | 'MY_DOCS' | 'TASKS_EMP';
  /** Left out, the list opens. */
  fileData?: DocumentRecord;
  originViewType: ViewType;
  taskType?: 'ONBOARDING_DOCUMENTS' | 'PEO_DOCUMENTS';
  weid?: string;
  caid?: string;
}

/** What somebody reads, and from which list. */
export interface OpenedDocument {
  document: DocumentRecord;
  view: ViewType;
  /** By name. */
  category?: string;
  /** Somebody changes the fields of the form. */
  isEdited?: boolean;
  /** The application that has opened it, with what it wants to know again. */
  from?: Pick<DocumentOpenContext, 'sourceApplication' | 'taskType'>;
}

interface Kept extends OpenedDocument {
  /** Its id at the time: the document may have become another one since. */
  of: string;
}
const KEPT = 'documents.opened';

/** What stands on the stage of an application of documents. */
export class DocumentsStage {
  opened: OpenedDocument | undefined = undefined;
  /** Of the list on show, for the reports of what stands around it. */
  figures: (() => ListFigures) | undefined = undefined;
  readonly steps: Steps<StageView, DocumentOpenContext>;
  private next: OpenedDocument | undefined = undefined;
  private place: Place | undefined = undefined;
  private isHere = () => true;

  constructor(views: Record<StageView, () => Promise<ComponentType>>) {
    this.steps = new Steps<StageView, DocumentOpenContext>({
      address: 'documents',
      views: mapValues(views, (load) => ({ load })),
      way: () => [],
      launch: ({ fileData }) => ({ subjectId: fileData?.id, step: fileData && 'document' }),
      enter: async (wished, { subjectId, company, context }) => {
        if (wished === 'makeForm') return (await mayAdd(company)) ? wished : undefined;
        return wished && wished !== 'library' ? this.enter(wished, subjectId, context) : wished;
      },
    });
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.isHere = stillHereCheck();
    // Colleagues change them, too: whoever opens the documents again finds them as they are by then.
    return [...this.steps.connect(place), () => inject(CategoryService).forget()];
  }

  show(figures: () => ListFigures): void {
    this.figures = figures;
  }
  open(opened: OpenedDocument): void {
    this.next = opened;
    void this.steps.open(opened.document.id, 'document');
  }
  /** From what stands in a form to the form itself, and back. */
  async turnTo(view: 'values' | 'form'): Promise<void> {
    this.next = this.opened;
    await this.steps.open(this.opened?.document.id, view);
  }
  makeForm(): void {
    void this.steps.open(undefined, 'makeForm');
  }
  openLibrary(): void {
    void this.steps.open(undefined, 'library');
  }

  /** Back to the list, or to the application that has opened the document. */
  async leave(): Promise<void> {
    if (!this.isHere()) return;
    const { view, from } = this.opened ?? {};
    if (from) await inject(GlobalStateService).setState({ app: from.sourceApplication }, { appContext: { taskType: from.taskType } });
    else await this.steps.open(undefined, view === 'LIBRARY' ? 'library' : undefined);
  }

  /** The document on show has become another one, as for whoever has acknowledged it. */
  replace(document: DocumentRecord): void {
    this.keep({ ...this.opened!, document }, this.steps.place.subjectId!);
  }

  private enter(wished: StageView, of: string | undefined, context: DocumentOpenContext | undefined): StageView | undefined {
    const isNext = this.next?.document.id === of;
    const left = this.place && keptScreenState<Kept>(KEPT, this.place);
    const handed = context && !isLinked(context) ? openedBy(context) : undefined;
    const opened = handed ?? (isNext ? this.next : left?.of === of ? left : undefined);
    this.next = undefined;
    // No list knows a document by its id alone: a link from elsewhere leads to the list.
    if (!opened || of === undefined) return undefined;
    this.keep(opened, of);
    if (opened.isEdited) return 'editForm';
    if (opened.view !== 'MY_DOCS' || !isToFillIn(opened.document)) return 'document';
    // What the company keeps of its reader comes first: it stands in the form then.
    return opened.document.workerEditableCustomFieldIndicator === true && wished !== 'form' ? 'values' : 'form';
  }

  private keep({ document, view, category, isEdited, from }: OpenedDocument, of: string) {
    const opened: OpenedDocument = { document, view, category, isEdited, from };
    this.opened = opened;
    if (this.place) keepScreenState(KEPT, this.place, { ...opened, of } satisfies Kept);
  }
}

/** The address leads there, too, where no button does. */
async function mayAdd(company: ClientSelectionItem | undefined): Promise<boolean> {
  if (!company || hasLightEdition(company.getClientPlatformGroup().configurations)) return false;
  return (await rightsOf(company.caid, { documents: documentAdministrationRight })).documents.isEnabled;
}

const openedBy = ({ fileData, originViewType, sourceApplication, taskType, weid }: DocumentOpenContext): OpenedDocument | undefined =>
  fileData && {
    // Whoever opens it knows who reads it: the document may not say so, or name somebody who signs before them.
    document: { ...fileData, ...(weid && { weId: weid }) },
    view: originViewType,
    from: { sourceApplication, taskType },
  };

export const StageContext = createContext<DocumentsStage | undefined>(undefined);
export const useStage = () => useContext(StageContext)!;
