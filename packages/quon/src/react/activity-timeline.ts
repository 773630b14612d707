// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../activity-timeline/activity-timeline';

export const QuonActivityTimeline = reactWrapper('quon-activity-timeline');
