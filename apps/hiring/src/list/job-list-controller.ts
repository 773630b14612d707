import { logAndSwallow } from '@vandrel/framework/errors';
import { loadedOptionsFilter, optionsFilter } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { list } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { countBy, isNotNil } from 'es-toolkit';
import { trackListUse } from '../analytics/list-use';
import { hiringService, POSTINGS_CHANGED } from '../client';
import { jobPhases } from '../codes';
import { rowOf } from '../posting/job-record';
import { shownStatusKeyOf, statusTexts } from '../posting/status';
import type { JobRow } from '../records';
import type { HiringStageController } from '../stage/hiring-stage-controller';
import { CandidateCounts, JobMenu, Status } from './cells';
import { type JobsShown, jobListAnalytics } from './job-list-analytics';

const textOf = translator();

/** How often the page checks whether the boards show a job yet, in milliseconds. */
const boardsTake = 2500;
/** Up to this number, the locations are a simple list. Longer lists have a search. */
const fewPlaces = 12;

/**
 * Controls the list of a company's jobs. Jobs that are being published are refreshed until they
 * are.
 */
export class JobListController {
  private all = 0;
  private isAsking = false;
  readonly list = list<JobRow>()({
    key: ({ id }) => id,
    load: (company: ClientSelectionItem) => this.load(company),
    columns: {
      title: { text: 'hiring.job', sort: 'asc', search: true },
      location: {
        text: 'hiring.location',
        value: ({ locationDetails }) => locationDetails.name,
        sort: 'asc',
        search: true,
      },
      status: { text: 'hiring.status', value: shownStatusKeyOf, sort: 'asc', draw: Status },
      candidates: {
        text: 'hiring.candidates',
        value: ({ candidateCount }) => candidateCount?.total,
        sort: 'desc',
        align: 'end',
        draw: CandidateCounts,
      },
      created: { text: 'hiring.created', date: 'medium', sort: 'desc' },
      place: {
        text: 'hiring.location',
        value: ({ locationDetails }) => locationDetails.id,
        hidden: true,
      },
      menu: { text: 'hiring.options', hasTools: true, draw: JobMenu },
    },
    sortedBy: 'created',
    filters: {
      status: optionsFilter(statusTexts),
      place: {
        ...loadedOptionsFilter(async () => this.stage.locations),
        areFew: this.stage.locations.length <= fewPlaces,
      },
    },
    size: 50,
    sizes: [50, 100, 200],
    remember: 'hiring.jobs',
    follows: POSTINGS_CHANGED,
  });

  constructor(private readonly stage: HiringStageController) {}

  connect(place: Place) {
    const caid = place.company?.caid ?? '';
    return [
      ...this.list.connect(place),
      repeatWhileVisible(
        () => void this.seeBoards(caid).catch(logAndSwallow('The boards are asked again soon.')),
        boardsTake,
      ),
      ...trackListUse(this.list, {
        sort: (before) => jobListAnalytics.sort(this.shown, before),
        search: () => jobListAnalytics.search(this.shown),
        clearSearch: () => jobListAnalytics.clearSearch(this.shown),
      }),
    ];
  }

  get shown(): JobsShown {
    const { rows, total, sort, search, filters } = this.list;
    const { status, place } = filters.applied;
    const criteria = [
      ...status.map((one) => textOf(statusTexts[one])),
      ...place.map(({ name }) => name),
    ];
    return { rows, found: total, total: this.all, sort, search, criteria };
  }

  private async load({ caid }: ClientSelectionItem): Promise<JobRow[]> {
    const [postings, counts] = await Promise.all([
      hiringService.postings({ caid }),
      hiringService
        .counts({ caid })
        .catch(logAndSwallow('The jobs say enough without their candidates.')),
    ]);
    const titles = countBy(postings, ({ details }) => details?.title ?? '');
    const rows = postings.map((posting) => {
      const row = rowOf(posting, this.stage.locations, counts ?? undefined);
      return { ...row, hasNamesake: titles[row.title]! > 1 };
    });
    this.all = rows.length;
    return rows;
  }

  private async seeBoards(caid: string) {
    const rows = this.list.rows.filter(({ phase }) => phase === jobPhases.publishing);
    if (this.isAsking || rows.length === 0) return;
    this.isAsking = true;
    try {
      const asked = rows.map(async ({ id, candidateCount, hasNamesake }) => {
        const posting = await hiringService.posting({ caid, jobPostId: id });
        return { ...rowOf(posting, this.stage.locations), candidateCount, hasNamesake };
      });
      // A deleted job must not keep the others from being refreshed.
      const refreshed = await Promise.all(
        asked.map((one) => one.catch(logAndSwallow('This one is asked again soon.'))),
      );
      const edit = refreshed.filter(isNotNil);
      if (this.stage.company?.caid === caid) this.list.applyChange({ edit });
    } finally {
      this.isAsking = false;
    }
  }
}
