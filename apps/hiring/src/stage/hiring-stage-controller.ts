import { httpStatusOf } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { rightsOf } from '@vandrel/framework/rights';
import { Steps } from '@vandrel/framework/steps';
import { Tracker } from '@vandrel/framework/tracking';
import { runInAction } from 'mobx';
import { createContext, useContext } from 'react';
import { hiringService } from '../client';
import { hiringRight } from '../codes';
import { hiringConfigurations } from '../job-board/codes';
import type { HiringLocation } from '../records';
import { type ViewId, views } from '../views';

interface HiringRights {
  /** May change what stands in a posting. */
  canEdit: boolean;
  /** May also add, publish, close and delete one. */
  canManage: boolean;
}
const none: HiringRights = { canEdit: false, canManage: false };

/** What stands on the stage of hiring, and what all its views need to know of the company. */
export class HiringStageController {
  readonly steps = new Steps<ViewId>({
    address: 'hiring',
    views,
    way: () => [],
    launch: ({ view }: { view?: ViewId }) => ({ step: view }),
    enter: async (wished = 'jobs', { subjectId, company }) => {
      if (!company || !hasHiring(company)) return undefined;
      await this.learn(company.caid);
      const { canEdit, canManage } = this.rights;
      if (!canEdit) return 'tasks';
      return isAboutJob(wished) && (!subjectId || (subjectId === 'new' && !canManage)) ? 'jobs' : wished;
    },
  });
  rights = none;
  /** None where nobody could tell. Each view that opens asks once more then. */
  locations: readonly HiringLocation[] = [];

  /** The ids of drafts that were begun here as copies. No service tells them from others. */
  readonly copyIds = new Set<string>();

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.rights = none;
    this.locations = [];
    return this.steps.connect(place);
  }

  get company(): ClientSelectionItem | undefined {
    return this.steps.company;
  }
  /** What the view is about: a posting's id, or "new". */
  get of(): string | undefined {
    return this.steps.place.subjectId;
  }

  /** Shows another view. Whoever has unsaved work is asked first, and may stay. */
  open(view: ViewId, of?: string): Promise<void> {
    return this.steps.open(of, view);
  }

  private async learn(caid: string) {
    const [{ hiring }, locations] = await Promise.all([
      rightsOf(caid, { hiring: hiringRight }),
      this.locations.length > 0 ? this.locations : locationsOf(caid),
    ]);
    // Meanwhile the company may have become another one.
    if (this.company?.caid !== caid) return;
    runInAction(() => {
      this.rights = { canEdit: hiring.isEnabled, canManage: hiring.enableFull };
      this.locations = locations;
    });
  }
}

const isAboutJob = (view: ViewId) => view === 'job' || view === 'posting';

export const hasHiring = (company: ClientSelectionItem): boolean =>
  company.getClientPlatformGroup().configurations.includes(hiringConfigurations.managed);

/** Jobs can do without their places' names. */
const locationsOf = (caid: string): Promise<HiringLocation[]> =>
  hiringService
    .locations({ caid })
    .then((all) => all.map(({ locationId, ...location }) => ({ id: locationId, ...location })))
    .catch((error) => {
      // Who may not see them has no access to hiring.
      if (httpStatusOf(error) !== 403) Tracker.errors.log(error);
      return [];
    });

export const StageContext = createContext<HiringStageController | undefined>(undefined);
/** For each view of the stage. */
export const useHiringStage = (): HiringStageController => useContext(StageContext)!;
