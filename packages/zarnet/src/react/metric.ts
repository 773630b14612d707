// Written by packages/zarnet/scripts/wrappers.mjs.
import '../metric/metric';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtMetric = reactWrapper('zrt-metric');
