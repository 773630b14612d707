// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../list-item/list-item';

export const QuonListItem = reactWrapper('quon-list-item');
