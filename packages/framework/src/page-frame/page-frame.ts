import { observable } from 'mobx';

const fullScreen = observable.box(false);

/**
 * Lets a screen fill the whole window. The frame then hides the header, the navigation and the
 * company bar.
 */
export const pageFrame = {
  get fullScreen(): boolean {
    return fullScreen.get();
  },
  set fullScreen(on: boolean) {
    fullScreen.set(on);
    // The stylesheets use this attribute. A selector that finds out by itself would slow down
    // typing.
    document.documentElement.toggleAttribute('data-full-screen', on);
  },
};
