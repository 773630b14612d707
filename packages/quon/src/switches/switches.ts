import { isSwitchedOn } from '@vandrel/framework/switches';

/** The page's feature switches, for code that has no injector at hand. Asked anew at each use. */
export const FeatureSwitchService = { isActive: isSwitchedOn };
