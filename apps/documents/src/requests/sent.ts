import { DrawerBase } from '@vandrel/framework/drawer-base';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { tellGone } from '../data/changes';
import { type DocumentContext, isGone } from '../data/documents-service';
import type { SharedIndividual } from '../data/records';
import { readersOf } from '../data/sharing-service';

/** Who has sent already what many people were asked for. */
export class Sent {
  readonly drawer = new DrawerBase<DocumentContext>();
  readonly people = new Load((context: DocumentContext) => this.read(context));
  /** Somebody has deleted the request. */
  isGone = false;

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.people.run(this.drawer.context!) });
    return this.people.end;
  }

  private async read({ document, shelf }: DocumentContext): Promise<readonly SharedIndividual[]> {
    try {
      return (await readersOf(shelf.caid, document.id)).filter(({ isReqPending }) => !isReqPending);
    } catch (error) {
      if (!isGone(error)) throw error;
      this.miss();
      tellGone(shelf.view, [document.id]);
      return [];
    }
  }
  private miss() {
    this.isGone = true;
  }
}
