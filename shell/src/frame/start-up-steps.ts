import type { WorkflowStep } from '@vandrel/framework/workflow';
import {
  initPendo,
  persistTimingData,
  setBuiltInTimings,
  startTourGuideService,
  trackGlobalFrameLoaded,
} from '../analytics/steps';
import {
  addClientAccessGlobalStateHandlers,
  addInternalClientSearchHooks,
} from '../client-access/steps';
import { publishDomWatcher } from '../dom-watcher/steps';
import { publishLegacyBridge } from '../legacy/steps';
import { setUrlHandlers } from '../links/steps';
import { backButtonHandler, connectToWatch, setUrbanAirshipNotification } from '../native/steps';
import {
  keepSignInAndOutReady,
  setLoginWindowListeners,
  setWindowListeners,
  unregisterLoginWindowListeners,
} from '../session/steps';
import { openToolbox } from '../toolbox/steps';
import { showUnlinkedUser } from '../unlinked/steps';
import type { GlobalFrameController } from './global-frame-controller';
import { loadEntitlements, setFeatureSwitches, setUnavailableApps } from './steps/access';
import { getCompanyImageGuids, loadUserImageGuid, setUserImageGuid } from './steps/images';
import {
  doTranslations,
  setTranslation,
  setTranslationsPhase2,
  setTranslationsPhase3,
} from './steps/language';
import { announceStateChangeEvents, closePanelForApp, setGlobalStateHandlers } from './steps/state';
import {
  completeManifests,
  hideLoginFab,
  loadUserInfo,
  login,
  preloadApplications,
  setControllerUser,
  setUserInfoHelper,
} from './steps/user';

export type StartUpStep = WorkflowStep<[GlobalFrameController]>;

/** The steps of the start-up. Each runs as soon as all steps in its `dependsOn` have succeeded. */
export const startUpSteps: readonly StartUpStep[] = [
  persistTimingData,
  publishDomWatcher,
  setLoginWindowListeners,
  login,
  unregisterLoginWindowListeners,
  loadUserInfo,
  setUserInfoHelper,
  setControllerUser,
  setFeatureSwitches,
  setTranslation,
  setTranslationsPhase2,
  setTranslationsPhase3,
  setWindowListeners,
  doTranslations,
  loadEntitlements,
  setUnavailableApps,
  loadUserImageGuid,
  setUserImageGuid,
  getCompanyImageGuids,
  preloadApplications,
  hideLoginFab,
  setUrbanAirshipNotification,
  connectToWatch,
  backButtonHandler,
  closePanelForApp,
  showUnlinkedUser,
  announceStateChangeEvents,
  setGlobalStateHandlers,
  addClientAccessGlobalStateHandlers,
  addInternalClientSearchHooks,
  publishLegacyBridge,
  startTourGuideService,
  setUrlHandlers,
  completeManifests,
  openToolbox,
  keepSignInAndOutReady,
  setBuiltInTimings,
  trackGlobalFrameLoaded,
  initPendo,
];
