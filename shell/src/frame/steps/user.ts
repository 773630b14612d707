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

/** The sign-in, as the page started it. */
export const loginPromise = { current: Promise.resolve() as Promise<unknown> };

export const login: StartUpStep = {
  name: 'login',
  after: [],
  async execute() {
    await loginPromise.current;
    // Found out anew: somebody may have linked the user since.
    inject(LocalStorage).set(unlinkedState, undefined);
    // The phone's stays until it is known for whom the frame is.
    if (!DeviceProfile.isNative) hideLogin();
  },
};

export const loadUserInfo: StartUpStep = {
  name: 'loadUserInfo',
  after: ['login'],
  async execute() {
    const user = await inject(UserInfoService).getUserInfo();
    if (DeviceProfile.isNative) hideLogin();
    // Not every server names them before; what the browser keeps is kept under their guid.
    if (!pageVariables.get('smGuid')) {
      pageVariables.publish({ smGuid: user.guid });
      confirmRequestingUser();
    }
    return user;
  },
};

export const setUserInfoHelper: StartUpStep = {
  name: 'setUserInfoHelper',
  after: ['loadUserInfo'],
  execute(_frame, { results }) {
    const helper = new UserInfoHelper(results['loadUserInfo']);
    UserInfoHelper.helper = helper;
    sendEvent('setUserInfoHelper', 'user-info-helper-initialized', helper);
    return helper;
  },
};

export const setControllerUser: StartUpStep = {
  name: 'setControllerUser',
  after: ['loadUserInfo'],
  execute(frame, { results }) {
    const { firstName, middleInitial = '', lastName, lastLogin, financialAdvisor }: UserInfo = results['loadUserInfo'];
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

/** The code of the application that is about to open comes while the rest of the start-up runs; no other's does. */
export const preloadApplications: StartUpStep = {
  name: 'preloadApplications',
  after: ['login'],
  execute() {
    const { app = 'DASHBOARD_ADM' } = hashQuery.read();
    void findOrFetchScreen('applications', String(app))
      .then((screen) => screen?.load())
      .catch(() => undefined);
  },
};

/** By now there is something to see. What the header and links can open is known soon after. */
export const completeManifests: StartUpStep = {
  name: 'completeManifests',
  after: ['setUrlHandlers'],
  execute: () =>
    void afterPaint()
      .then(loadAllManifests)
      .catch(() => undefined),
};

/** The sign-in page's help button goes with the page, and the help container drops what that page had opened. */
export const hideLoginFab: StartUpStep = {
  name: 'hideLoginFab',
  after: ['login'],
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
