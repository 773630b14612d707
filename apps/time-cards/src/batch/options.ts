import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { dayIn, dayStartWallClock } from '@vandrel/time/clock';
import { jobCostingLevel, laborDistributionLevel, unassigned } from '@vandrel/time/codes';
import { LaborLevels } from '@vandrel/time/labor-levels';
import type { BatchOptions } from '@vandrel/time/many-people';
import type {
  ManyPeopleEnvironment,
  ManyPerson,
  ReviewLine,
} from '@vandrel/time/many-people-frame';
import type { WorkDetails } from '@vandrel/time/records';
import type { Key as TimeKey } from '@vandrel/time/texts';
import { compact, once } from 'es-toolkit';
import type { Key } from './texts/en';

export interface CardOptions extends BatchOptions {
  /** The labor levels of the whole company. Each employee can be booked to some of them only. */
  levels: Load<LaborLevels>;
  /** Loads the levels on the first call. */
  loadLevels(): void;
}

async function readLevels({ account, now }: ManyPeopleEnvironment): Promise<LaborLevels> {
  const [{ isJCProductActive, isLDProductActive }, details, hierarchy] = await Promise.all([
    account.call('GETJCLDASSIGNMENTINFO', {}),
    account.rows('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL', {}),
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE', {
      EffectiveDate: dayStartWallClock(dayIn(now)),
    }),
  ]);
  /** Some levels belong to products that the company may not have bought. */
  const isAvailable = (level?: number) =>
    (level !== jobCostingLevel || isJCProductActive) &&
    (level !== laborDistributionLevel || isLDProductActive);
  return new LaborLevels(
    details.filter(({ OrdinalPosition }) => isAvailable(OrdinalPosition)),
    hierarchy,
  );
}

const noOptions: BatchOptions = {
  NonWorkTypes: [],
  PayAdjustmentTypes: [],
  ModifiersList: [],
  PointsTrackingRules: [],
  ShiftDifferentials: [],
};

async function loadOptions(host: ManyPeopleEnvironment): Promise<CardOptions> {
  const levels = new Load(() => readLevels(host));
  const options = await host.account.call('ADMIN.BATCHACTION.GET_OPTIONS', {});
  return {
    ...noOptions,
    ...options,
    levels,
    loadLevels: once(() => void levels.clearAndLoad()),
  };
}

const optionsByHost = new WeakMap<ManyPeopleEnvironment, Promise<CardOptions>>();

/** Returns the options for the fields of all batch actions. They are loaded once. */
export function readOptions(host: ManyPeopleEnvironment): Promise<CardOptions> {
  const options = optionsByHost.get(host) ?? loadOptions(host);
  optionsByHost.set(host, options);
  return options;
}

/** Returns the employees whose time cards can be changed. */
export async function readPeople(
  { account }: ManyPeopleEnvironment,
  { hasForecastPolicy = false } = {},
): Promise<readonly ManyPerson[]> {
  const { EmployeeList = [] } = await account.call('GETEMPLOYEES', {
    ShowOnlyEmployeesAssignedToForecastPolicy: hasForecastPolicy,
  });
  return EmployeeList;
}

const people = (host: ManyPeopleEnvironment) => readPeople(host);
/** For actions where the user chooses the employees. */
export const forChosenPeople = { way: ['people', 'details', 'review'], people } as const;
/** For actions that affect all employees, for example after a pay period ends or a rule changes. */
export const forEverybody = { way: ['details', 'review'], people } as const;

/** Returns the review line with the work details, if any are chosen. */
export const placeReviewLine = (details: WorkDetails, { levels }: CardOptions): ReviewLine => {
  const { text } = inject(LocaleService);
  const nameOf = (id: number, level: TimeKey) => {
    if (id === unassigned) return `${text(level)}: ${text('app.time.shared.unassigned')}`;
    return levels.value?.detail(id)?.DetailName;
  };
  const names = [
    nameOf(details.LaborLevelDetailID, 'app.time.workDetails.unit'),
    nameOf(details.JobCostingDetailID, 'app.time.workDetails.job'),
    nameOf(details.LaborDistributionDetailID, 'app.time.workDetails.distribution'),
  ];
  return ['vandrel.app.time.batch.where' satisfies Key, compact(names).join(' · ')];
};
