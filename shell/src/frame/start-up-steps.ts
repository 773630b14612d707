import type { WorkflowStep } from '@vandrel/framework/workflow';
import type { GlobalFrameController } from './global-frame-controller';
import { loadEntitlements, setFeatureSwitches, setUnavailableApps } from './steps/access';
import { getCompanyImageGuids, loadUserImageGuid, setUserImageGuid } from './steps/images';
import { doTranslations, setTranslation, setTranslationsPhase2, setTranslationsPhase3 } from './steps/language';
import { announceStateChangeEvents, setGlobalStateHandlers } from './steps/state';
import { setUrlHandlers } from './steps/url';
import { hideLoginFab, loadUserInfo, login, preloadApplications, setControllerUser, setUserInfoHelper } from './steps/user';

export type StartUpStep = WorkflowStep<[GlobalFrameController]>;

/** Each step runs as soon as those that it names in `after` have succeeded. */
export const startUpSteps: readonly StartUpStep[] = [
  login,
  loadUserInfo,
  setUserInfoHelper,
  setControllerUser,
  setFeatureSwitches,
  setTranslation,
  setTranslationsPhase2,
  setTranslationsPhase3,
  doTranslations,
  loadEntitlements,
  setUnavailableApps,
  loadUserImageGuid,
  setUserImageGuid,
  getCompanyImageGuids,
  preloadApplications,
  hideLoginFab,
  announceStateChangeEvents,
  setGlobalStateHandlers,
  setUrlHandlers,
];
