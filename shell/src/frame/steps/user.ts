import { afterPaint } from '@vandrel/framework/after-paint';
import { DeviceProfile } from '@vandrel/framework/device';
import { EventingService, sendEvent } from '@vandrel/framework/eventing';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { findOrFetchScreen, loadAllManifests } from '@vandrel/framework/manifests';
import { pageVariables } from '@vandrel/framework/page';
import { type UserInfo, UserInfoHelper, UserInfoService } from '@vandrel/framework/user';
import { hideLogin } from '../../login/web-login';
import { confirmRequestingUser } from '../../start/early-requests';
import { unlinkedState } from '../../unlinked/steps';
import type { StartUpStep } from '../start-up-steps';

/** The promise of the sign-in, which the page has already started. */
export const loginPromise = { current: Promise.resolve() as Promise<unknown> };

export const login: StartUpStep = {
  name: 'login',
  dependsOn: [],
  async execute() {
    await loginPromise.current;
    // Clears the old result, because the user may have been linked to a company in the meantime.
    inject(LocalStorage).set(unlinkedState, undefined);
    // In the phone app, the sign-in screen stays until the user's data is loaded.
    if (!DeviceProfile.isNative) hideLogin();
  },
};

export const loadUserInfo: StartUpStep = {
  name: 'loadUserInfo',
  dependsOn: ['login'],
  async execute() {
    const user = await inject(UserInfoService).getUserInfo();
    if (DeviceProfile.isNative) hideLogin();
    // Some servers send the user's id only now. Data in the browser's storage is stored under this
    // id.
    if (!pageVariables.get('smGuid')) {
      pageVariables.publish({ smGuid: user.guid });
      confirmRequestingUser();
    }
    return user;
  },
};

export const setUserInfoHelper: StartUpStep = {
  name: 'setUserInfoHelper',
  dependsOn: ['loadUserInfo'],
  execute(_frame, { results }) {
    const helper = new UserInfoHelper(results['loadUserInfo']);
    UserInfoHelper.helper = helper;
    sendEvent('setUserInfoHelper', 'user-info-helper-initialized', helper);
    return helper;
  },
};

export const setControllerUser: StartUpStep = {
  name: 'setControllerUser',
  dependsOn: ['loadUserInfo'],
  execute(frame, { results }) {
    const {
      firstName,
      middleInitial = '',
      lastName,
      lastLogin,
      financialAdvisor,
    }: UserInfo = results['loadUserInfo'];
    frame.set('user', {
      firstName,
      middleInitial,
      lastName,
      login: { lastLoginDate: lastLogin === 0 ? null : new Date(lastLogin * 1000) },
    });
    frame.set('isAdvisorUser', financialAdvisor === true);
    frame.set('userInfoLoaded', true);
  },
};

/** Loads the code of the first application while the start-up runs. No other code is loaded yet. */
export const preloadApplications: StartUpStep = {
  name: 'preloadApplications',
  dependsOn: ['login'],
  execute() {
    const { app = 'DASHBOARD_ADM' } = hashQuery.read();
    void findOrFetchScreen('applications', String(app))
      .then((screen) => screen?.load())
      .catch(() => undefined);
  },
};

/**
 * Registers all other applications when the first view is visible. The header and links can then
 * open them.
 */
export const completeManifests: StartUpStep = {
  name: 'completeManifests',
  dependsOn: ['setUrlHandlers'],
  execute: () =>
    void afterPaint()
      .then(loadAllManifests)
      .catch(() => undefined),
};

/** Removes the help button of the sign-in page, and closes what it had opened. */
export const hideLoginFab: StartUpStep = {
  name: 'hideLoginFab',
  dependsOn: ['login'],
  async execute() {
    const announce = (topic: string, payload: unknown) =>
      inject(EventingService)
        .announce('vandrel.app.landing.workflow.step.hideLoginFab', topic, payload)
        .catch(() => undefined);
    const classes = document.getElementById('loginContainer')?.classList;
    const className = ['off-screen', 'hide'].find((name) => classes?.contains(name));
    if (className) void announce('app.vandrel.landing.login.fab.add.class', { className });
    await announce('app.vandrel.landing.fab.container.unload', { reset: true });
  },
};
