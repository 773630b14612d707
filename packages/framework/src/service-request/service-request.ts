import { pageVariables } from '../page/page';

// The page's first script asks services, too, before anything else has come: what it needs for that stands alone here.

/** Headers that all our services expect. */
export const ourHeaders = () => ({
  // Else a service that can also write XML may choose that.
  accept: 'application/json, text/plain, */*',
  'x-requested-with': 'html5',
  'x-platform': pageVariables.jspVars.isPhoneGap ? 'native' : 'web',
  'x-vndl-txid': crypto.randomUUID(),
});

export interface RemoteOperation {
  /** Ends in "do/json/". */
  baseUrl: string;
  destination: string;
  operation: string;
}

/** Where it is posted to. */
export const remoteAddress = ({ baseUrl, destination, operation }: RemoteOperation) => `${baseUrl}${destination}/${operation}`;

/** What is posted: the operation's name once more, and its parameters. */
export const remoteRequestBody = ({ destination, operation }: RemoteOperation, params: readonly unknown[]) => ({
  ns: 'com.vandrel.framework.remoting.dto.RemoteObjectRequest',
  destination,
  operation,
  params,
  serviceObject: null,
});
