// Written by packages/zarnet/scripts/wrappers.mjs.
import '../resize-watcher/resize-watcher';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtResizeWatcher = reactWrapper('zrt-resize-watcher');
