import { useSyncExternalStore } from 'react';
import { pageVariables } from '../page/page';

const category = (): string => pageVariables.get<string>('deviceCategoryName') ?? '';

/**
 * The device on which the portal runs. Every category except "desktop" and "tablet" counts as a
 * phone.
 */
export const DeviceProfile = {
  get isDesktop() {
    return category() === 'desktop';
  },
  get isTablet() {
    return category() === 'tablet';
  },
  get isPhone() {
    return !this.isDesktop && !this.isTablet;
  },
  get isMobile() {
    return this.isPhone;
  },
  /** True in the phone app. */
  get isNative() {
    return pageVariables.jspVars.isPhoneGap === true;
  },
  get isIPhone() {
    return /iPhone/.test(navigator.userAgent);
  },
  get isFirefox() {
    return /Firefox/.test(navigator.userAgent);
  },
  getDeviceCategory: category,
  getBrowserProfile: () => ({
    name: pageVariables.get<{ name?: string }>('vndlDevice')?.name ?? '',
  }),
};

/** Returns how much larger the user's text is than the default. 1 is the default size. */
export const textScale = (): number =>
  Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16;

const media = (query: string) => window.matchMedia(query.includes('(') ? query : `(${query})`);

/** Accepts a media query with or without parentheses. */
export const matchesMedia = (query: string): boolean => media(query).matches;

const lastOnScreen = new Map<string, boolean>();
/**
 * Returns the last result from the screen while the page is being printed. The printout then has
 * the same layout as the screen, however narrow the paper is.
 */
function matchesScreen(query: string): boolean {
  const known = window.matchMedia('print').matches ? lastOnScreen.get(query) : undefined;
  const matches = known ?? matchesMedia(query);
  lastOnScreen.set(query, matches);
  return matches;
}

export function useMedia(query: string): boolean {
  return useSyncExternalStore(
    (changed) => {
      const list = media(query);
      list.addEventListener('change', changed);
      return () => list.removeEventListener('change', changed);
    },
    () => matchesScreen(query),
  );
}
