import { DeviceProfile } from '@vandrel/framework/device';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import type { UserInfo } from '@vandrel/framework/user';
import type { StartUpStep } from '../frame/start-up-steps';
import { type Agent, pendoStart, TourGuideService } from './outside-scripts';

const dimension = (name: string) => Tracker.static.getDimension(name);

/** How long the browser took for each part of loading the page. The prefix keeps these marks apart from its own. */
export const setBuiltInTimings: StartUpStep = {
  name: 'setBuiltInTimings',
  after: ['setUrlHandlers'],
  execute() {
    const timing = performance.timing as unknown as Record<string, unknown> | undefined;
    const navigationStart = Number(timing?.['navigationStart']);
    if (!timing || !navigationStart) return;
    // A plain listing of its keys would show none: they stand in its prototype.
    for (const name in timing) {
      const stop = timing[name];
      if (typeof stop !== 'number') continue;
      const start = stop - Math.max(0, stop - navigationStart);
      Tracker.marks.set(`browser.${name}`, { start, stop, category: 'Global Frame', tags: ['built-in', 'perf', 'load'] });
    }
  },
};

const collectorDelay = 5000;

/** What has been reported so far goes out when the page is no longer busy with itself. */
export const persistTimingData: StartUpStep = {
  name: 'persistTimingData',
  after: [],
  execute: () => void setTimeout(() => Tracker.collectors.enable(), collectorDelay),
};

/** Reported under the names of their dimensions. */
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
  after: ['setUrlHandlers'],
  execute: () =>
    Tracker.events.fire('Global Frame Loaded', {
      heap: true,
      'Device Type': dimension('DeviceType'),
      'Visit Count': dimension('VisitCount'),
      ...Object.fromEntries(frameDimensions.map((name) => [name, dimension(name)])),
      'Total Client Count': Tracker.static.getMetric('page', 'Client Count'),
    }),
};

/** The product-analytics agent's names for what it is told of a visitor. */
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
  after: ['setUrlHandlers'],
  execute(_frame, { results }) {
    if (!pendoStart()) return;
    const { guid, email, accountType }: UserInfo = results['loadUserInfo'];
    const visitor = {
      id: guid,
      email,
      role: accountType,
      userguid: guid,
      ...Object.fromEntries(Object.entries(visitorDimensions).map(([field, name]) => [field, dimension(name)])),
      productmixcount: Tracker.static.getMetric('page', 'Product Count'),
      // The chat's own survey fills them in.
      chatinvoked: false,
      liveagentrequested: false,
      conversationid: '',
      liveagentname: '',
    };
    pageVariables.get<Agent>('pendo')?.initialize({ visitor, account: { id: dimension('Company') } });
  },
};

/** Once there is something to guide people through. */
export const startTourGuideService: StartUpStep = {
  name: 'startTourGuideService',
  after: ['setGlobalStateHandlers'],
  execute() {
    if (DeviceProfile.isMobile) return;
    const remove = inject(GlobalStateService).subscribe(() => {
      remove();
      inject(TourGuideService).loadTours();
    });
  },
};
