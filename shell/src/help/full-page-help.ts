import { observable } from 'mobx';

const isCovering = observable.box(false);

/**
 * True while help covers the whole page on a phone. The content below is then inert, but not the
 * page itself: when the session ends, the sign-in form must be usable above help.
 */
export const fullPageHelp = {
  get isOn(): boolean {
    return isCovering.get();
  },
  set isOn(on: boolean) {
    isCovering.set(on);
    document.getElementById('loginContainer')?.toggleAttribute('inert', on);
  },
};
