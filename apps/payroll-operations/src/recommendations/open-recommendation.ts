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

const primaryOf = <T extends { type?: string }>(items: readonly T[] = []) =>
  items.find(({ type }) => type === 'Primary');
const callToActionOf = ({ metadata }: RecommendedActivity) => primaryOf(metadata.deeplinkcontexts);

/**
 * True if only the company can do this, and the user is staff. The button is still shown, and
 * explains who can do it.
 */
const isRefused = ({ metadata }: RecommendedActivity): boolean =>
  isStaff() && !metadata.presentationcontext?.allowedForInternalAlso;

export function canOpenRecommendation(activity: RecommendedActivity): boolean {
  const callToAction = callToActionOf(activity);
  if (isRefused(activity)) return callToAction !== undefined;
  if (callToAction?.ctaType === 'External') return Boolean(callToAction.ctaUrl);
  const { name = '', id } = primaryOf(callToAction?.context) ?? {};
  return id !== undefined && launchers.get(name)?.isOffered(id) === true;
}

async function launch({ name = '', id, context }: Launch) {
  if (!id) return;
  await launchers.get(name)?.open(id, context ? JSON.parse(context) : undefined);
}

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
  const primaryScreen = primaryOf(context);
  if (ctaType !== 'Internal' || !primaryScreen) return;
  await launch(primaryScreen);
  const secondaryScreen = context.find(({ type }) => type === 'Secondary');
  if (secondaryScreen) await launch(secondaryScreen);
}

export async function openRecommendation(activity: RecommendedActivity): Promise<void> {
  if (isRefused(activity)) {
    const { showNoAccess } = await import('../health/health-dialog');
    void showNoAccess();
    return;
  }
  const callToAction = callToActionOf(activity);
  if (!callToAction) return;
  await runRecommendationAction(callToAction).catch(
    logAndSwallow('The user stays on the dashboard.'),
  );
}
