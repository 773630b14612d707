import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { StepsPlace } from '@vandrel/framework/steps';
import type { ViewId } from '../views';
import type { TrailStop } from './ways-back';

/**
 * What another application or a link sends to open a view. Anyone can write a link, so no field can
 * be trusted.
 */
export interface HrCenterEntryContext {
  /** If missing or unknown, the dashboard opens. */
  viewId?: string;
  /**
   * What the view should show: a text for the address, such as a review's ID, or the record itself.
   */
  viewContext?: unknown;
  /**
   * The views to which the user can go back, the nearest last. The first may be another
   * application.
   */
  breadcrumbData?: readonly { id: string }[];
  /**
   * With any value, the user's own tasks in reviews open. The way back then leads to the
   * application from which they came.
   */
  deepLink?: unknown;
  /** Only used with `deepLink`. By default, it is the application that was open before. */
  sourceApplication?: string;
}

/**
 * Returns the ID of a record. Records use different names for it, and some are nested, as in `{
 * review }`.
 */
function subjectIdOf(about: unknown): string | undefined {
  if (typeof about === 'string') return about;
  if (typeof about === 'number') return `${about}`;
  if (typeof about !== 'object' || about === null) return undefined;
  const { review, assessmentId, reviewId, isCopy } = about as Partial<Record<string, unknown>>;
  if (review) return subjectIdOf(review);
  const id = subjectIdOf(assessmentId ?? reviewId ?? undefined);
  return id && isCopy === true ? `copy-${id}` : id;
}

/** Reads the ID of a saved record, such as "7", or of one to copy, such as "copy-7". */
export function recordIdsIn(subjectId = 'new'): { storedId?: string; copiedId?: string } {
  const [, copiedId, storedId] = /^(?:copy-(\d+)|(\d+))$/.exec(subjectId) ?? [];
  return { storedId, copiedId };
}

/** The event with which a drawer opens a view of the HR Center below it. */
export const VIEW_ASKED = 'vandrel.app.humanresources.viewAsked';
export interface ViewAsked {
  view: ViewId;
  subjectId?: string;
}

const isDeepLink = ({ deepLink }: HrCenterEntryContext) =>
  deepLink !== undefined && deepLink !== null;

export function stepsPlaceOf(context: HrCenterEntryContext): StepsPlace<ViewId> {
  const { viewId, viewContext } = context;
  // The stage handles unknown view IDs.
  if (viewId === undefined && isDeepLink(context))
    return { step: 'prPerformanceView' as ViewId, subjectId: 'assigned' };
  return { step: viewId as ViewId, subjectId: subjectIdOf(viewContext) };
}

/** While the HR Center opens, the global state still has the application before it. */
export function trailStopsIn(context: HrCenterEntryContext): readonly TrailStop[] {
  const { breadcrumbData, sourceApplication = inject(GlobalStateService).getState().app?.id } =
    context;
  if (isDeepLink(context) && sourceApplication) return [{ id: sourceApplication }];
  // Names from the link are ignored, because anyone could put misleading text there.
  if (!Array.isArray(breadcrumbData)) return [];
  const stops = breadcrumbData.filter((stop) => typeof stop?.id === 'string');
  return stops.map(({ id }) => ({ id }));
}
