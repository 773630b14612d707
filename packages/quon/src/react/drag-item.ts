// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../drag-item/drag-item';

export const QuonDragItem = reactWrapper('quon-drag-item');
