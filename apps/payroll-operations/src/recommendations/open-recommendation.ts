import { logAndSwallow } from '@vandrel/framework/errors';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { findScreen } from '@vandrel/framework/manifests';
import { openOutside } from '@vandrel/framework/open-outside';
import { isStaff } from '@vandrel/framework/runtime-config';
import { quon } from '@vandrel/quon/quon';
import type { CallToAction, Launch, RecommendedActivity } from './records';

interface Launcher {
  isOffered(id: string): boolean;
  open(id: string, context?: unknown): Promise<unknown>;
}

/** How each type of screen opens. The keys are the service's names for these types. */
const launchers = new Map<string, Launcher>([
  [
    'APPLICATION',
    { isOffered: isAppAvailable, open: (id, context) => quon.api.loadApplication(id, context) },
  ],
  [
    'DRAWER',
    {
      isOffered: (id) => findScreen('drawers', id)?.isOpenToLinks === true,
      open: (id, context) => quon.api.loadDrawer(id, context),
    },
  ],
]);

const primary = <T extends { type?: string }>(some: readonly T[] = []) =>
  some.find(({ type }) => type === 'Primary');
const callOf = ({ metadata }: RecommendedActivity) => primary(metadata.deeplinkcontexts);

/**
 * True if only the company can do this, and the user is staff. The button is still shown, and
 * explains who can do it.
 */
const isRefused = ({ metadata }: RecommendedActivity): boolean =>
  isStaff() && !metadata.presentationcontext?.allowedForInternalAlso;

export function canOpenRecommendation(activity: RecommendedActivity): boolean {
  const call = callOf(activity);
  if (isRefused(activity)) return call !== undefined;
  if (call?.ctaType === 'External') return Boolean(call.ctaUrl);
  const launch = primary(call?.context);
  return (
    launch !== undefined &&
    launch.id !== undefined &&
    launchers.get(launch.name ?? '')?.isOffered(launch.id) === true
  );
}

const launch = async ({ name, id, context }: Launch) =>
  id && launchers.get(name ?? '')?.open(id, context ? JSON.parse(context) : undefined);

/**
 * Opens the screen that a recommendation leads to. A second screen, such as a drawer, opens after
 * the first one.
 */
export async function runRecommendationAction({
  ctaType,
  ctaUrl,
  context = [],
}: CallToAction): Promise<void> {
  if (ctaType === 'External' && ctaUrl) await openOutside(ctaUrl);
  const first = primary(context);
  if (ctaType !== 'Internal' || !first) return;
  await launch(first);
  const second = context.find(({ type }) => type === 'Secondary');
  if (second) await launch(second);
}

export async function openRecommendation(activity: RecommendedActivity): Promise<void> {
  if (isRefused(activity)) {
    void (await import('../health/health-dialog')).showNoAccess();
    return;
  }
  const call = callOf(activity);
  if (call)
    await runRecommendationAction(call).catch(logAndSwallow('The user stays on the dashboard.'));
}
