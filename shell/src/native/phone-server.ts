import { pageVariables } from '@vandrel/framework/page';

/** Tells the services that the phone app asks. */
export const phoneHeader = { 'X-vndl-native': 'true' };

/** Where the services are before the page knows the registry: the app may have brought its pages along. */
export const phoneServer = () => pageVariables.get<string>('initialVandrelRemoteServer') ?? '';
export const portalAddress = () => new URL(phoneServer(), location.href);
