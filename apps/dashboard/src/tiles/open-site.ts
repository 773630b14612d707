import { Action } from '@vandrel/framework/action';
import { openOutside } from '@vandrel/framework/open-outside';

const opening = new Action((address: string | Promise<string>) => openOutside(address));

/** At the press of a button or a link. */
export const openSite = (address: string | Promise<string>): void => void opening.run(address);
