import { logAndSwallow } from '@vandrel/framework/errors';
import { chosen, options } from '@vandrel/framework/filters';
import { whileSeen } from '@vandrel/framework/fresh-load';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { list } from '@vandrel/framework/list';
import { textBy } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { countBy, isNotNil } from 'es-toolkit';
import { reportUse } from '../analytics/list-use';
import { hiringService, POSTINGS } from '../client';
import { jobPhases } from '../codes';
import { rowOf } from '../posting/job-record';
import { standingOf, statusTexts } from '../posting/status';
import type { JobRow } from '../records';
import type { HiringStage } from '../stage/hiring-stage';
import { Candidates, JobMenu, Status } from './cells';
import { type JobsShown, listEvents } from './list-events';

const textOf = textBy();

/** How often boards are asked whether they show a job by now, in milliseconds. */
const boardsTake = 2500;
/** So many stand below one another; more are searched. */
const fewPlaces = 12;

/** All jobs of the company. Those on their way to their boards arrive there while somebody looks. */
export class Jobs {
  private all = 0;
  private isAsking = false;
  readonly list = list<JobRow>()({
    key: ({ id }) => id,
    load: (company: ClientSelectionItem) => this.load(company),
    columns: {
      title: { text: 'hiring.job', sort: 'asc', search: true },
      location: { text: 'hiring.location', value: ({ locationDetails }) => locationDetails.name, sort: 'asc', search: true },
      status: { text: 'hiring.status', value: standingOf, sort: 'asc', draw: Status },
      candidates: {
        text: 'hiring.candidates',
        value: ({ candidateCount }) => candidateCount?.total,
        sort: 'desc',
        align: 'end',
        draw: Candidates,
      },
      created: { text: 'hiring.created', date: 'medium', sort: 'desc' },
      place: { text: 'hiring.location', value: ({ locationDetails }) => locationDetails.id, hidden: true },
      menu: { text: 'hiring.options', hasTools: true, draw: JobMenu },
    },
    sorted: 'created',
    filters: {
      status: options(statusTexts),
      place: { ...chosen(async () => this.stage.locations), areFew: this.stage.locations.length <= fewPlaces },
    },
    size: 50,
    sizes: [50, 100, 200],
    remember: 'hiring.jobs',
    follows: POSTINGS,
  });

  constructor(private readonly stage: HiringStage) {}

  connect(place: Place) {
    const caid = place.company?.caid ?? '';
    return [
      ...this.list.connect(place),
      whileSeen(() => void this.seeBoards(caid).catch(logAndSwallow('The boards are asked again soon.')), boardsTake),
      ...reportUse(this.list, {
        sort: (before) => listEvents.sort(this.shown, before),
        search: () => listEvents.search(this.shown),
        clearSearch: () => listEvents.clearSearch(this.shown),
      }),
    ];
  }

  get shown(): JobsShown {
    const { rows, total, sort, search, filters } = this.list;
    const { status, place } = filters.applied;
    const criteria = [...status.map((one) => textOf(statusTexts[one])), ...place.map(({ name }) => name)];
    return { rows, found: total, all: this.all, sort, search, criteria };
  }

  private async load({ caid }: ClientSelectionItem): Promise<JobRow[]> {
    const [postings, counts] = await Promise.all([
      hiringService.postings({ caid }),
      hiringService.counts({ caid }).catch(logAndSwallow('The jobs say enough without their candidates.')),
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
      // One that somebody has deleted meanwhile doesn't keep the others waiting.
      const edit = (await Promise.all(asked.map((one) => one.catch(logAndSwallow('This one is asked again soon.'))))).filter(isNotNil);
      if (this.stage.company?.caid === caid) this.list.take({ edit });
    } finally {
      this.isAsking = false;
    }
  }
}
