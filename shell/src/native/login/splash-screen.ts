import { inject } from '@vandrel/framework/injector';
import { PluginManager } from '@vandrel/framework/plugins';
import { isAndroid } from './fingerprint';

/** In milliseconds. */
const earliest = 1000;
const latest = 15_000;
const framesPerSecond = 30;

function hide() {
  inject(PluginManager)
    .firePluginEvent('splashscreen.hide', undefined, true)
    .catch(() => undefined);
}

/** On an iPhone people can type at once. Android phones keep it until the page moves smoothly, but not for ever. */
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
