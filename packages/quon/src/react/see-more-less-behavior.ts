// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../see-more-less-behavior/see-more-less-behavior';

export const QuonSeeMoreLessBehavior = reactWrapper('quon-see-more-less-behavior');
