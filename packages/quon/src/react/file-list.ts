// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../file-list/file-list';

export const QuonFileList = reactWrapper('quon-file-list');
