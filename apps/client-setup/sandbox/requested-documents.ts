import { type Routes, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import type { Company } from '@vandrel/sandbox/world';
import {
  acceptedExtensions,
  type DocumentRequest,
  maxSizeMb,
} from '../src/requested-documents/requests-service';
import { refuseWith } from './messages';

/** How long the firm takes to review a document, in milliseconds. */
const reviewTime = 3_600_000;
const day = 86_400_000;

interface KeptRequest {
  bucketId: string;
  taskName: string;
  /** When each file was uploaded, by file name. */
  files: Map<string, number>;
  /** True if the service doesn't know the review status. */
  isUnknown?: boolean;
}

/** Documents that the firm needs from a new client. */
export class RequestedDocuments {
  private readonly keptRequests: readonly KeptRequest[];

  constructor(
    { caid, clientId }: Company,
    private readonly now: () => number,
  ) {
    this.keptRequests = ['WORKERS_COMP', 'TAX_LETTER'].map((taskName, index) => ({
      bucketId: `${clientId}-B${index + 1}`,
      taskName,
      files: new Map(caid === 'A10172' ? [[`${taskName}.pdf`, now() - (1 - index) * day]] : []),
      isUnknown: caid === 'A10171' && index === 0,
    }));
  }

  get requests(): DocumentRequest[] {
    return this.keptRequests.map(this.recordOf);
  }
  find = (bucketId: string | undefined): KeptRequest | undefined =>
    this.keptRequests.find((request) => request.bucketId === bucketId);
  /** A new file replaces an earlier one with the same name. */
  add(request: KeptRequest, { name }: File): DocumentRequest {
    request.files.set(name, this.now());
    return this.recordOf(request);
  }

  private readonly recordOf = ({
    bucketId,
    taskName,
    files,
    isUnknown,
  }: KeptRequest): DocumentRequest => {
    const isReviewed = [...files.values()].every((sentAt) => this.now() >= sentAt + reviewTime);
    return {
      bucketId,
      taskName,
      ...(isUnknown && { reviewStatus: 'unavailable' }),
      // A request without files has no review status.
      ...(files.size > 0 && {
        reviewStatus: isReviewed ? 'none' : 'review',
        isComplete: true,
        fileNames: [...files.keys()],
      }),
    };
  };
}

async function receive(asked: SandboxRequest<'onboarding'>): Promise<unknown> {
  const { book, request, parameters } = asked;
  const documentRequest = book.requestedDocuments.find(parameters['bucketId']) ?? refuse(404);
  const form = await request.formData();
  const file = form.get('file');
  if (!(file instanceof File)) return refuse(400, { reason: 'Send the file as “file”.' });
  refuseInfectedFile(file);
  if (file.size > maxSizeMb * 1024 * 1024)
    return refuseWith({ id: 'SETUP325', args: [file.name, `${maxSizeMb}`] }, asked, 413);
  const extension = file.name.toLowerCase().split('.').at(-1);
  if (!acceptedExtensions.some((accepted) => accepted === extension))
    return refuseWith({ id: 'SETUP328', args: [file.name] }, asked);
  return { content: book.requestedDocuments.add(documentRequest, file) };
}

const requests = '/onboarding-rem/copl/onboarding-clients/:caid/document-requests';

export const requestedDocumentRoutes: Routes<'onboarding'> = {
  [`GET ${requests}`]: ({ book }) => ({ content: book.requestedDocuments.requests }),
  [`POST ${requests}/:bucketId/files`]: receive,
};
