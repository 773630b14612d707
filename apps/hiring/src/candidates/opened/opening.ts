import { Action } from '@vandrel/framework/action';
import { openOutside } from '@vandrel/framework/open-outside';

/** Another site, in a window of its own. */
export const opening = new Action((address: string | Promise<string>) => openOutside(address));
