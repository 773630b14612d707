import { inject } from '@vandrel/framework/injector';
import { PluginManager } from '@vandrel/framework/plugins';
import { isAndroid } from './fingerprint';

/** How long the splash screen stays at least, in milliseconds. */
const minDuration = 1000;
const maxDuration = 15_000;
const smoothFrameRate = 30;

function hide() {
  inject(PluginManager)
    .firePluginEvent('splashscreen.hide', undefined, { quiet: true })
    .catch(() => undefined);
}

/**
 * Hides the splash screen. On iPhones, this happens immediately. On Android, it stays until the
 * page runs smoothly, but not longer than `maxDuration`.
 */
export function hideSplashScreenWhenReady(): void {
  setTimeout(hide, isAndroid() ? maxDuration : 0);
  if (isAndroid()) setTimeout(hideWhenSmooth, minDuration);
}

function hideWhenSmooth() {
  let averageFrameTime = 0;
  let previousTime = performance.now();
  const measure = () => {
    const now = performance.now();
    averageFrameTime += (now - previousTime - averageFrameTime) / 10;
    previousTime = now;
    if (1000 / averageFrameTime >= smoothFrameRate) hide();
    else requestAnimationFrame(measure);
  };
  requestAnimationFrame(measure);
}
