// Written by packages/zarnet/scripts/wrappers.mjs.
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import '../hero-banner/hero-banner';

export const QuonHeroBanner = reactWrapper('quon-hero-banner');
