import { inject } from '@vandrel/framework/injector';
import { FeatureSwitchService as Switches } from '@vandrel/framework/switches';

/** The page's feature switches, for code that has no injector at hand. Asked anew at each use. */
export const FeatureSwitchService = { isActive: (name: string): boolean => inject(Switches).isActive(name) };
