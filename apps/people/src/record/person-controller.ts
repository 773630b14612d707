import { DrawerBase } from '@vandrel/framework/drawer-base';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { rightsOf } from '@vandrel/framework/rights';
import { personOf } from '@vandrel/people/client';
import { type PersonContext, type PersonView, personDrawers } from '@vandrel/people/drawers';
import { onPersonChange, unlessRefused } from '../data/people-service';
import type { OpenPerson } from '../person/open-person';
import { recordRights } from '../person/rights';

/** Somebody's record. Each of its views has a drawer of its own name, by which others open it. */
export class PersonController {
  view: PersonView = 'overview';
  readonly drawer = new DrawerBase<PersonContext>();
  readonly load = new Load((context: PersonContext) => unlessRefused(this.find(context)));

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    const views = Object.keys(personDrawers) as PersonView[];
    const init = () => {
      this.view = views.find((view) => personDrawers[view] === id) ?? 'overview';
      void this.load.run(this.drawer.context!);
    };
    void this.drawer.register(this, { id, init });
    return [this.load.end, onPersonChange(() => void this.load.again())];
  }

  turnTo(view: PersonView): void {
    this.view = view;
  }

  private async find(context: PersonContext): Promise<OpenPerson> {
    const [person, rights] = await Promise.all([personOf(context), rightsOf(context.ssoCaid, recordRights)]);
    return { person, rights };
  }
}
