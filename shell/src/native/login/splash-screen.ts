import { inject } from '@vandrel/framework/injector';
import { PluginManager } from '@vandrel/framework/plugins';
import { isAndroid } from './fingerprint';

/** How long the splash screen stays at least, in milliseconds. */
const earliest = 1000;
const latest = 15_000;
const framesPerSecond = 30;

function hide() {
  inject(PluginManager)
    .firePluginEvent('splashscreen.hide', undefined, { quiet: true })
    .catch(() => undefined);
}

/**
 * Hides the splash screen. On iPhones, this happens immediately. On Android, it stays until the
 * page runs smoothly, but not longer than `latest`.
 */
export function hideSplashScreenWhenReady(): void {
  setTimeout(hide, isAndroid() ? latest : 0);
  if (isAndroid()) setTimeout(hideWhenSmooth, earliest);
}

function hideWhenSmooth() {
  let average = 0;
  let before = performance.now();
  const measure = () => {
    const now = performance.now();
    average += (now - before - average) / 10;
    before = now;
    if (1000 / average >= framesPerSecond) hide();
    else requestAnimationFrame(measure);
  };
  requestAnimationFrame(measure);
}
