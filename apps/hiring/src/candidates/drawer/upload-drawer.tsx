import { Batch } from '@vandrel/framework/batch';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { observer } from 'mobx-react-lite';
import { candidateService } from '../client';
import type { CandidateSubject } from '../opened/subject';
import type { Key } from '../texts/en';
import { FileRow, type PickedFile } from './file-row';

const extensions = ['pdf', 'doc', 'docx', 'rtf', 'txt', 'jpg', 'jpeg', 'png'];
const accept = extensions.map((extension) => `.${extension}`).join();
const maxSizeMb = 10;
const maxCount = 10;
const guard = 'candidate-files';

class Uploading {
  readonly drawer = new DrawerBase<CandidateSubject>({ forms: guard });
  readonly files = new Batch([] as PickedFile[], (file) => this.send(file));
  private sending: Promise<void> | undefined = undefined;
  private isClosed = false;
  /** True if some of the chosen files can't be uploaded. */
  private hasUnusableFiles = false;

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    this.isClosed = false;
    void this.drawer.register(this, { id });
    return [
      inject(FormManager).registerGuard(guard, {
        isDirty: () => this.remainingFiles.length > 0,
        saving: () => this.sending,
        savesAlone: true,
      }),
      () => {
        this.isClosed = true;
      },
    ];
  }

  /** The files that aren't uploaded yet. */
  get remainingFiles(): readonly PickedFile[] {
    return this.files.entries.flatMap(({ item, state }) => (state === 'done' ? [] : item));
  }

  add(files: readonly File[]): void {
    this.files.add(files.map((file) => ({ file, requestId: Tracker.generateUUID() })));
  }
  noteUnusable(files: readonly File[]): void {
    this.hasUnusableFiles = files.length > 0;
  }
  async upload(): Promise<void> {
    this.sending = this.files.run();
    await this.sending;
    this.sending = undefined;
    if (this.isClosed) this.tellFailed();
    // The drawer stays open if a file is missing, so that the user sees which one.
    if (this.remainingFiles.length > 0 || this.hasUnusableFiles) return;
    await this.drawer.goBack(undefined, 'saved');
    await toast('candidate.files.added');
  }

  /** Shows an error if the user has closed the drawer before the upload failed. */
  private tellFailed() {
    const { failed } = this.files;
    const [first] = failed;
    if (!first) return;
    const names = failed.map(({ item }) => item.file.name).join(', ');
    inject(ServerMessageService).reportFailure('', first.error, names);
  }

  private send({ file, requestId }: PickedFile) {
    const { caid, applicantId } = this.drawer.context!;
    const form = new FormData();
    form.set('file', file);
    return candidateService.addDocument({ caid, applicantId, requestId }, form);
  }
}

/** Uploads documents of a candidate. If one fails, the others are still saved. */
export const UploadDrawer = observer(function UploadDrawer() {
  const text = useText<Key>();
  const uploading = useController(() => new Uploading());
  const { drawer, files, remainingFiles, add, noteUnusable, upload } = uploading;
  const freePlaces = maxCount - files.entries.length;
  return (
    <DrawerFrame
      title="candidate.documents.add"
      subtitle={drawer.context?.name}
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="qel.core.label.cancel"
            disabled={files.isRunning}
            onClick={() => void drawer.goBack(undefined, 'cancel')}
          />
          <QelButton
            kind="primary"
            text={files.failed.length > 0 ? 'qel.core.label.retry' : 'candidate.files.upload'}
            disabled={remainingFiles.length === 0}
            loading={files.isRunning}
            onClick={() => void upload()}
          />
        </>
      }
    >
      <div className="candidate-files">
        <QelFilePicker
          multiple
          label="candidate.files"
          accept={accept}
          maxSizeMb={maxSizeMb}
          maxCount={freePlaces}
          disabled={files.isRunning || freePlaces === 0}
          onFiles={add}
          onUnusableFiles={noteUnusable}
        />
        <p className="candidate-hint">{text('candidate.files.limits', maxCount, maxSizeMb)}</p>
        {files.entries.map((entry) => (
          <FileRow key={entry.item.requestId} entry={entry} onRemove={files.leaveOut} />
        ))}
      </div>
    </DrawerFrame>
  );
});
