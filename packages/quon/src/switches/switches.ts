import { isSwitchedOn } from '@vandrel/framework/switches';

/** The feature toggles, for code without an injector. They are read again for each call. */
export const FeatureSwitchService = { isActive: isSwitchedOn };
