import { done, idsAsStrings, rows, textsInUserLanguage } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';

/** Sent when document requests change. Screens that show them reload. */
export const REQUESTS = 'vandrel.app.clientSetup.requests.changed';

export interface DocumentRequestDrawerContext {
  bucketId: string;
  /** The part of the text keys that names the requested document. */
  taskName: string;
}
export interface DocumentRequest extends DocumentRequestDrawerContext {
  /**
   * "review" while the firm reviews the document, "none" if there is no review. Any other value
   * means that the status is unknown.
   */
  reviewStatus?: string;
  isComplete?: boolean;
  fileNames?: string[];
}

export const acceptedExtensions = ['pdf', 'jpg', 'jpeg', 'png'] as const;
export const maxSizeMb = 25;

const requests = '/copl/onboarding-clients/:caid/document-requests';

/**
 * The service for documents that the firm needs from a new client, such as the first page of an
 * insurance policy.
 */
export const requestsService = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    requests: rows(get<DocumentRequest>()(requests)),
    /**
     * Sends a form with the `file`. It replaces an earlier file with the same name, so sending it
     * again creates no second one.
     */
    send: done(
      post<unknown, FormData>()(`${requests}/:bucketId/files`, {
        changesClient: true,
        tells: REQUESTS,
      }),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
