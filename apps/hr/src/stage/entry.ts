import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { StepsPlace } from '@vandrel/framework/steps';
import type { ViewId } from '../views';
import type { TrailStop } from './ways-back';

/** With this, another application or a link opens a view. Links are written by anybody: nothing of it is certain. */
export interface HrCenterEntryContext {
  /** Left out, or where there is no such view: the dashboard. */
  viewId?: string;
  /** What the view is about: a text that can stand in the address, such as a review's id, or the record itself. */
  viewContext?: unknown;
  /** Where the way back leads, the nearest last: views, and at first perhaps another application. */
  breadcrumbData?: readonly { id: string }[];
  /** With any value: what waits for the user among the reviews, from where the way leads back to the application they come from. */
  deepLink?: unknown;
  /** With `deepLink`. Left out, it is the one that was open before. */
  sourceApplication?: string;
}

/** Records carry their ids by their own names, and some come as what they are about: `{ review }`. */
function subjectIn(about: unknown): string | undefined {
  if (typeof about === 'string') return about;
  if (typeof about === 'number') return `${about}`;
  if (typeof about !== 'object' || about === null) return undefined;
  const { review, assessmentId, reviewId, isCopy } = about as Partial<Record<string, unknown>>;
  if (review) return subjectIn(review);
  const id = subjectIn(assessmentId ?? reviewId ?? undefined);
  return id && isCopy === true ? `copy-${id}` : id;
}

/** A drawer asks for a view of the HR Center that is open below it. */
export const VIEW_ASKED = 'vandrel.app.humanresources.viewAsked';
export interface ViewAsked {
  view: ViewId;
  subjectId?: string;
}

const isDeep = ({ deepLink }: HrCenterEntryContext) => deepLink !== undefined && deepLink !== null;

export function stepsPlaceOf(context: HrCenterEntryContext): StepsPlace<ViewId> {
  const { viewId, viewContext } = context;
  // The stage sees to ids that it does not know.
  if (viewId === undefined && isDeep(context)) return { step: 'prPerformanceView' as ViewId, subjectId: 'assigned' };
  return { step: viewId as ViewId, subjectId: subjectIn(viewContext) };
}

/** While the HR Center is being opened, the state is still that of the application before it. */
export function trailStopsIn(context: HrCenterEntryContext): readonly TrailStop[] {
  const { breadcrumbData, sourceApplication = inject(GlobalStateService).getState().app?.id } = context;
  if (isDeep(context) && sourceApplication) return [{ id: sourceApplication }];
  // What stops are called, they say themselves: a link could put words into the firm's mouth.
  return Array.isArray(breadcrumbData) ? breadcrumbData.flatMap((stop) => (typeof stop?.id === 'string' ? [{ id: stop.id }] : [])) : [];
}
