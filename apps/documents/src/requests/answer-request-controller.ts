import { ValidationError } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { AddingController, type Upload } from '../adding/adding-controller';
import { metadataOf, type NewFile } from '../adding/new-file';
import { PickedFiles } from '../adding/picked-files';
import { type PersonShelf, reloadDocument } from '../data/documents-service';
import { answerRequest, storeForPerson, throwIfAnswered } from '../data/person-service';
import type { RequestAnswer, WorkerDocumentRecord } from '../data/records';
import type { StoreResult } from '../data/storing';
import { type Expiry, expirationOf, isValidExpiry, noExpiry } from '../sharing/expiry';
import { showIfRequestSettled } from './request-actions';
import { requestAnalytics } from './request-analytics';

/**
 * The first file answers the request. Further files become additional documents of the same person.
 */
interface Answer extends Omit<RequestAnswer, 'uploadId'> {
  isAnswer: boolean;
}

/** Sends the files for a request, either by the person who was asked or by an administrator. */
export class AnswerRequestController {
  expiry = noExpiry;
  readonly adding = new AddingController<NewFile, Answer, PersonShelf>({
    uploadOf: (file) => this.uploadOf(file),
    store: (shelf, answer, file) => this.store(shelf, answer, file!),
    onEmpty: () => this.reset(),
    doneTexts: { one: 'documents.request.sent', many: 'documents.request.sentMany' },
    analytics: {
      asked: (view) => requestAnalytics.answerAsked(view, this.request!),
      answered: (view, stays) => requestAnalytics.answerSettled(view, this.request!, stays),
      leave: (view, _category, cause) => requestAnalytics.answerLeft(view, this.request!, cause),
    },
  });
  readonly pickedFiles = new PickedFiles(this.adding);
  private wasTried = false;

  constructor() {
    observed(this, { wasTried: false });
  }

  connect(place: PlaceInCompany) {
    return this.adding.connect(place);
  }

  get request(): WorkerDocumentRecord | undefined {
    return this.adding.personContext?.request;
  }
  get canSend(): boolean {
    return this.pickedFiles.isReady && isValidExpiry(this.expiry);
  }
  change(expiry: Expiry): void {
    this.expiry = expiry;
  }

  async send(): Promise<void> {
    const { adding, canSend } = this;
    const [answer] = adding.entries;
    if (!canSend || !answer) return;
    // The answer is sent first. If a colleague has already answered the request, the other files
    // must not be stored without it.
    await adding.send(answer.state === 'done' ? undefined : [answer.item]);
  }

  private reset() {
    this.wasTried = false;
    this.expiry = noExpiry;
    this.pickedFiles.reset();
  }
  private uploadOf(file: NewFile): Upload<Answer> {
    const isAnswer = this.pickedFiles.files[0] === file;
    return {
      metadata: { ...metadataOf(file), ...expirationOf(this.expiry), isAnswer },
      file: file.file,
    };
  }

  private async store(
    shelf: PersonShelf,
    { isAnswer, ...metadata }: Answer & { uploadId: string },
    file: File,
  ): Promise<StoreResult> {
    const request = this.request!;
    if (!isAnswer) {
      const { category } = request;
      return storeForPerson(shelf, { ...metadata, category, workerVisible: true }, file);
    }
    try {
      // After a first try this isn't checked, as the stored answer may be from that try.
      if (!this.wasTried) throwIfAnswered(await reloadDocument(shelf, request));
      this.wasTried = true;
      const stored = await answerRequest(shelf, request.id, metadata, file);
      requestAnalytics.sent(shelf.view, request, this.expiry);
      // The other files were waiting for the answer. They are also sent if it only worked after a
      // retry.
      if (this.adding.waitingItems.length > 0) void this.adding.send();
      return stored;
    } catch (error) {
      const messageClosed = showIfRequestSettled(shelf, request, error);
      if (!messageClosed) throw error;
      void messageClosed.then(this.adding.cancel);
      // The error concerns the request and not this file.
      throw new ValidationError('Nobody waits for it any more.', { cause: error });
    }
  }
}
