import type { User, World } from '@vandrel/sandbox/world';
import type { ReportSubmission } from '../src/data/records';

/** Options that are saved for an entry of a set. */
export interface Preset {
  id: string;
  owner: User;
  options: ReportSubmission;
  requestId?: string;
}
/** A run that a user has started. */
export interface OwnRun {
  id: string;
  options: ReportSubmission;
  ranAt: number;
  requestId?: string;
  presetId?: string;
}

export const presetsOf = (world: World) => world.sharedBook('report presets', (): Preset[] => []);
export const ownRunsOf = (world: World) => world.sharedBook('own report runs', (): OwnRun[] => []);
/** The options that a user chose last, by user and report. */
export const lastChoicesOf = (world: World) =>
  world.sharedBook('last report options', () => new Map<string, ReportSubmission>());

export function startRun(
  world: World,
  options: ReportSubmission,
  more: Pick<OwnRun, 'requestId' | 'presetId'> = {},
): OwnRun {
  const runs = ownRunsOf(world);
  const lastNumber = Number(runs.at(-1)?.id.split('-').at(-1) ?? 0);
  const run = {
    ...more,
    id: `${options.renditionId}.${options.clients[0]!.caid}.own-${lastNumber + 1}`,
    options,
    ranAt: world.now().getTime(),
  };
  runs.push(run);
  return run;
}
