import { pageVariables } from '@vandrel/framework/page';
import type { StartUpStep } from '../frame/start-up-steps';
import { watchForAvailable } from './dom-watcher';

export const publishDomWatcher: StartUpStep = {
  name: 'publishDomWatcher',
  dependsOn: [],
  execute: () => pageVariables.publish({ watchForAvailable }),
};
