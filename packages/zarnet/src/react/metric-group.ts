// Written by packages/zarnet/scripts/wrappers.mjs.
import '../metric-group/metric-group';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtMetricGroup = reactWrapper('zrt-metric-group');
