import { lastNameFirst } from '@vandrel/core/person-name';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { type DocumentChange, onDocumentChange, tellGone } from '../data/changes';
import { type DocumentDrawerContext, isGone } from '../data/documents-service';
import type { SharedIndividual } from '../data/records';

export interface ActivityDrawerContext extends DocumentDrawerContext {
  /** True if the user may send reminders. If missing, they only see everybody's progress. */
  mayRemind?: boolean;
}

export const nameOfReader = ({ familyName, givenName }: SharedIndividual) =>
  lastNameFirst(familyName, givenName);

/** Loads whom a document reaches, for the drawers that show these people. */
export class ReachedPeople {
  readonly drawer = new DrawerBase<ActivityDrawerContext>();
  readonly people = new Load((context: ActivityDrawerContext) => this.loadPeople(context));
  isGone = false;

  constructor(
    private readonly loadReaders: (
      caid: string,
      documentId: string,
    ) => Promise<readonly SharedIndividual[]>,
  ) {
    observed(this);
  }

  connect({ id, company }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => void this.people.clearAndLoad(this.drawer.context!),
    });
    const reloadIfChanged = ({ edit = [] }: DocumentChange) => {
      const openId = this.drawer.context?.document.id;
      if (edit.some((document) => document.id === openId)) void this.people.reload();
    };
    return [onDocumentChange('COMPANY', reloadIfChanged, company?.caid), this.people.end];
  }

  /** Opens the person's own documents, which include what they signed, filled in or sent. */
  openDocuments({ weid }: SharedIndividual): void {
    const ssoCaid = this.drawer.context!.shelf.caid;
    void this.drawer.open('vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer', {
      ssoCaid,
      weid,
    });
  }

  /** Called if a colleague has deleted the document. */
  markGone(): void {
    const { document, shelf } = this.drawer.context!;
    this.isGone = true;
    tellGone(shelf.view, [document.id]);
  }

  private async loadPeople({
    document,
    shelf,
  }: ActivityDrawerContext): Promise<readonly SharedIndividual[]> {
    try {
      return await this.loadReaders(shelf.caid, document.id);
    } catch (error) {
      if (!isGone(error)) throw error;
      this.markGone();
      return [];
    }
  }
}
