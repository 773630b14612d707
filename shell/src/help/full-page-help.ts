import { observable } from 'mobx';

const isCovering = observable.box(false);

/**
 * On a phone help takes the whole page. What it covers is out of reach then, but not the page itself: a sign-in that an ended session
 * asks for stands over help, too.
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
