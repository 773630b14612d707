import type { OneOf } from '@vandrel/core/one-of';
import { Tracker } from '@vandrel/framework/tracking';
import type { IntegratedApplication } from '../records/applications';

export const TRACKING_EVENTS = {
  LABEL: {
    INTEGRATED_APPS_STAGE: 'Integrated Apps Stage',
    INTEGRATED_APPS_DRAWER: 'Integrated Apps Drawer',
    TT_JUMPSTART_INSERT: 'Time Tracking Jumpstart Insert',
  },
  HEAP: {
    ACTION_DISPLAY: 'Display',
    ACTION_LOAD: 'Load',
    ACTION_OPEN: 'Open',
    ACTION_CLOSE: 'Close',
    TARGET_APP_STAGE: 'Application Stage',
    TARGET_ACTION_NEEDED_BANNER: 'Action Needed Banner',
    TARGET_PURCH_PERM_MESSAGE: 'Purchaser Permissions Message',
    TARGET_JUMPSTART_MODAL: 'Jumpstart Modal',
    INTEGRATED_APPS_PERMISSIONS: 'Integrated Apps Permissions',
    NO_INTEGRATED_APPS_PERMISSIONS: 'No Integrated Apps Permissions',
  },
  STATUS: {
    ERROR_MISSING_URL: 'Missing URL',
    ERROR_MALFORMED_URL: 'Malformed URL',
    ERROR_IFRAME_ON_ERROR: 'Iframe Error',
  },
} as const;

export type TrackingLabel = OneOf<typeof TRACKING_EVENTS.LABEL>;
type HeapValue = OneOf<typeof TRACKING_EVENTS.HEAP>;

interface HeapRecord {
  action: HeapValue;
  target: HeapValue;
  integratedAppsPermissions?: HeapValue;
}
/** Sends an event to the product analytics. The flag `heap` marks it for them. */
export const fireHeapEvent = (label: TrackingLabel, record: HeapRecord) =>
  Tracker.events.fire(label, { ...record, heap: true });
export const fireTrackerErrorEvent = (text: string) => Tracker.errors.log(new Error(text));

const { LABEL, HEAP, STATUS } = TRACKING_EVENTS;
/** Returns the text that is reported when a partner's page can't be shown. */
export const failureText = (
  kind: OneOf<typeof STATUS>,
  { id }: IntegratedApplication,
  error?: unknown,
): string =>
  `${LABEL.INTEGRATED_APPS_DRAWER}: ${kind} - partnerId: ${id}${error === undefined ? '' : ` - error: ${error}`}`;
export const reportDisplay = (
  target: HeapValue,
  more?: Pick<HeapRecord, 'integratedAppsPermissions'>,
) => fireHeapEvent(LABEL.INTEGRATED_APPS_STAGE, { action: HEAP.ACTION_DISPLAY, target, ...more });
