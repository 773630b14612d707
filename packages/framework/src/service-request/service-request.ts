import { pageVariables } from '../page/page';

// The first script of the page sends requests before any other code is loaded. This file contains
// only what it needs for them.

export const ourHeaders = () => ({
  // Without this, services that also support XML may send that.
  accept: 'application/json, text/plain, */*',
  'x-requested-with': 'html5',
  'x-platform': pageVariables.jspVars.isPhoneGap ? 'native' : 'web',
  'x-vndl-txid': crypto.randomUUID(),
});

export interface RemoteOperation {
  /** The URL up to and including "do/json/". */
  baseUrl: string;
  destination: string;
  operation: string;
}

export const remoteAddress = ({ baseUrl, destination, operation }: RemoteOperation) =>
  `${baseUrl}${destination}/${operation}`;

/**
 * Returns the body of the request. It contains the name of the operation again, and its parameters.
 */
export const remoteRequestBody = (
  { destination, operation }: RemoteOperation,
  params: readonly unknown[],
) => ({
  ns: 'com.vandrel.framework.remoting.dto.RemoteObjectRequest',
  destination,
  operation,
  params,
  serviceObject: null,
});
