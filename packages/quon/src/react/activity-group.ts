// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../activity-group/activity-group';

export const QuonActivityGroup = reactWrapper('quon-activity-group');
