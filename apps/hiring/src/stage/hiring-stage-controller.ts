import { httpStatusOf } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { loadRights } from '@vandrel/framework/rights';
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
  /** True if the user may edit postings. */
  canEdit: boolean;
  /** True if the user may also add, publish, close and delete postings. */
  canManage: boolean;
}
const noRights: HiringRights = { canEdit: false, canManage: false };

/** Controls which view of hiring is open, and loads what all views need. */
export class HiringStageController {
  readonly steps = new Steps<ViewId>({
    address: 'hiring',
    views,
    way: () => [],
    launch: ({ view }: { view?: ViewId }) => ({ step: view }),
    enter: async (view = 'jobs', { subjectId, company }) => {
      if (!company || !hasHiring(company)) return undefined;
      await this.load(company.caid);
      const { canEdit, canManage } = this.rights;
      if (!canEdit) return 'tasks';
      if (!isAboutJob(view)) return view;
      const canOpen = subjectId === 'new' ? canManage : Boolean(subjectId);
      return canOpen ? view : 'jobs';
    },
  });
  rights = noRights;
  /** Empty if the request has failed. The next view that opens tries again. */
  locations: readonly HiringLocation[] = [];

  /** The IDs of drafts that were created as copies on this page. The services don't store this. */
  readonly copyIds = new Set<string>();

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.rights = noRights;
    this.locations = [];
    return this.steps.connect(place);
  }

  get company(): ClientSelectionItem | undefined {
    return this.steps.company;
  }
  /** The ID of the posting that the view shows, or "new". */
  get postingId(): string | undefined {
    return this.steps.place.subjectId;
  }

  /** Opens another view. Users with unsaved changes are asked first, and can stay. */
  open(view: ViewId, postingId?: string): Promise<void> {
    return this.steps.open(postingId, view);
  }

  private async load(caid: string) {
    const [{ hiring }, locations] = await Promise.all([
      loadRights(caid, { hiring: hiringRight }),
      this.locations.length > 0 ? this.locations : locationsOf(caid),
    ]);
    // The user may have switched to another company in the meantime.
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

/**
 * Returns an empty list after an error, because jobs can be shown without the names of their
 * locations.
 */
async function locationsOf(caid: string): Promise<HiringLocation[]> {
  try {
    const locations = await hiringService.locations({ caid });
    return locations.map(({ locationId, ...location }) => ({ id: locationId, ...location }));
  } catch (error) {
    // A 403 is expected for users without access to hiring, so it isn't logged.
    if (httpStatusOf(error) !== 403) Tracker.errors.log(error);
    return [];
  }
}

export const StageContext = createContext<HiringStageController | undefined>(undefined);
export const useHiringStage = (): HiringStageController => useContext(StageContext)!;
