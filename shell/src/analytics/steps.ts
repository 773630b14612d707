import { DeviceProfile } from '@vandrel/framework/device';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import type { UserInfo } from '@vandrel/framework/user';
import type { StartUpStep } from '../frame/start-up-steps';
import { type Agent, pendoStart, TourGuideService } from './outside-scripts';

const dimension = (name: string) => Tracker.static.getDimension(name);

/**
 * Reports how long the browser took for each part of loading the page. The prefix `browser.` avoids
 * conflicts with other marks.
 */
export const setBuiltInTimings: StartUpStep = {
  name: 'setBuiltInTimings',
  dependsOn: ['setUrlHandlers'],
  execute() {
    const timing = performance.timing as unknown as Record<string, unknown> | undefined;
    const navigationStart = Number(timing?.['navigationStart']);
    if (!timing || !navigationStart) return;
    // Uses `for … in`, because the values are in the prototype and `Object.keys` would return none.
    for (const name in timing) {
      const stop = timing[name];
      if (typeof stop !== 'number') continue;
      const start = stop - Math.max(0, stop - navigationStart);
      Tracker.marks.set(`browser.${name}`, {
        start,
        stop,
        category: 'Global Frame',
        tags: ['built-in', 'perf', 'load'],
      });
    }
  },
};

const collectorDelay = 5000;

/** Sends the first records only after a delay, when the page has finished loading. */
export const persistTimingData: StartUpStep = {
  name: 'persistTimingData',
  dependsOn: [],
  execute: () => void setTimeout(() => Tracker.collectors.enable(), collectorDelay),
};

/** The dimensions that are also sent as properties of events. */
const frameDimensions = [
  'Network Connection',
  'Device Orientation',
  'Account Type',
  'User Account Type',
  'Language',
  'Mode',
  'Company',
  'Company Count',
  'Products',
  'Branch',
  'App Software',
  'User Role ID',
  'Login Method',
  'Version Number',
  'Available Client ID',
  'Client ID Selected',
  'Customer Support level',
  'Client Type',
  'Touch ID Eligibility',
  'Touch ID Setting',
] as const;

export const trackGlobalFrameLoaded: StartUpStep = {
  name: 'trackGlobalFrameLoaded',
  dependsOn: ['setUrlHandlers'],
  execute: () =>
    Tracker.events.fire('Global Frame Loaded', {
      heap: true,
      'Device Type': dimension('DeviceType'),
      'Visit Count': dimension('VisitCount'),
      ...Object.fromEntries(frameDimensions.map((name) => [name, dimension(name)])),
      'Total Client Count': Tracker.static.getMetric('page', 'Client Count'),
    }),
};

/** The visitor properties of the product analytics script, and the dimensions they come from. */
const visitorDimensions = {
  usertype: 'Account Type',
  useraccounttype: 'User Account Type',
  internalexternaluser: 'Internal/External',
  sessionid: 'Splunk Session ID',
  webappversion: 'Version Number',
  appsoftware: 'App Software',
  branchid: 'Branch',
  clientcount: 'Company Count',
  clientidsselected: 'Company',
  userrolename: 'User Role ID',
  productmix: 'Products',
  securityversion: 'Security Version',
  viewmode: 'Mode',
} as const;

export const initPendo: StartUpStep = {
  name: 'initPendo',
  dependsOn: ['setUrlHandlers'],
  execute(_frame, { results }) {
    if (!pendoStart()) return;
    const { guid, email, accountType }: UserInfo = results['loadUserInfo'];
    const visitor = {
      id: guid,
      email,
      role: accountType,
      userguid: guid,
      ...Object.fromEntries(
        Object.entries(visitorDimensions).map(([field, name]) => [field, dimension(name)]),
      ),
      productmixcount: Tracker.static.getMetric('page', 'Product Count'),
      // The chat's survey fills in these properties.
      chatinvoked: false,
      liveagentrequested: false,
      conversationid: '',
      liveagentname: '',
    };
    pageVariables
      .get<Agent>('pendo')
      ?.initialize({ visitor, account: { id: dimension('Company') } });
  },
};

/** Loads the guided tours when the first application is open. */
export const startTourGuideService: StartUpStep = {
  name: 'startTourGuideService',
  dependsOn: ['setGlobalStateHandlers'],
  execute() {
    if (DeviceProfile.isMobile) return;
    const remove = inject(GlobalStateService).subscribe(() => {
      remove();
      inject(TourGuideService).loadTours();
    });
  },
};
