import { done, idsAsStrings, inLanguage, rows } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';

/** Whoever shows what the firm has asked for follows this. */
export const REQUESTS = 'vandrel.app.clientSetup.requests.changed';

/** What a drawer opens with. */
export interface DocumentRequestDrawerContext {
  bucketId: string;
  /** Of its texts. */
  taskName: string;
}
export interface DocumentRequest extends DocumentRequestDrawerContext {
  /** "none", "review" while the firm reads it; anything else: nobody could tell. */
  reviewStatus?: string;
  isComplete?: boolean;
  fileNames?: string[];
}

export const acceptedExtensions = ['pdf', 'jpg', 'jpeg', 'png'] as const;
export const maxSizeMb = 25;

const requests = '/copl/onboarding-clients/:caid/document-requests';

/** Papers that the firm needs of a new client, such as the first page of a policy. */
export const requestsService = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    requests: rows(get<DocumentRequest>()(requests)),
    /** A form with the `file`. It takes the place of a former one of its name: what is sent again is there once. */
    send: done(post<unknown, FormData>()(`${requests}/:bucketId/files`, { changesClient: true, tells: REQUESTS })),
  },
  { ...inLanguage, ...idsAsStrings },
);
