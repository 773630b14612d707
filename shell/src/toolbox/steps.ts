import type { StartUpStep } from '../frame/start-up-steps';

/** Opens the developer tools of the portal if the URL contains "?gaffers=true". */
export const openToolbox: StartUpStep = {
  name: 'openToolbox',
  dependsOn: ['setUrlHandlers'],
  execute() {
    if (new URLSearchParams(location.search).get('gaffers') !== 'true') return;
    void import('./toolbox').then((toolbox) => toolbox.showToolbox()).catch(() => undefined);
  },
};
