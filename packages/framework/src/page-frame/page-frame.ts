import { observable } from 'mobx';

const fullScreen = observable.box(false);

/** A screen may take the whole window: the frame then hides its header, the navigation and the company bar. */
export const pageFrame = {
  get fullScreen(): boolean {
    return fullScreen.get();
  },
  set fullScreen(on: boolean) {
    fullScreen.set(on);
    // For styles: to find out by themselves would cost them time at each keystroke.
    document.documentElement.toggleAttribute('data-full-screen', on);
  },
};
