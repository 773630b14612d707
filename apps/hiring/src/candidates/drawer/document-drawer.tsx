import { isFile } from '@vandrel/core/browser-file';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { saveFile } from '@vandrel/framework/save-file';
import { Tracker } from '@vandrel/framework/tracking';
import { PageViewer, PageViewerController } from '@vandrel/pdf/viewer';
import { extensionToMimeTypes } from '@vandrel/zarnet/file-types';
import { observer } from 'mobx-react-lite';
import { candidateService } from '../client';
import { applicationKeyOf, type CandidateSubject } from '../opened/subject';
import type { Key } from '../texts/en';
import { DownloadErrorAlert } from './download-error';

export interface DocumentDrawerContext {
  subject: CandidateSubject;
  kind: 'resume' | 'coverLetter' | 'document';
  /** Only set for documents that were added after the application. */
  documentId?: string;
  fileName?: string;
}

class DocumentController {
  readonly drawer = new DrawerBase<DocumentDrawerContext>();
  readonly pageViewer = new PageViewerController();
  /** Files that can't be shown here can still be downloaded. */
  readonly downloading = new Action(() => this.save());
  hasFailed = false;

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.pageViewer.show(this.fetch) });
    return this.pageViewer.end;
  }

  private async save() {
    this.hasFailed = false;
    try {
      const file = await this.fetch();
      await saveFile(this.nameOf(file), file);
    } catch (error) {
      Tracker.errors.log(error);
      this.hasFailed = true;
    }
  }
  private fetch(): Promise<Blob> {
    const { subject, kind, documentId = '' } = this.drawer.context!;
    const { caid, applicantId } = subject;
    return kind === 'document'
      ? candidateService.document({ caid, applicantId, documentId })
      : candidateService[kind](applicationKeyOf(subject));
  }
  private nameOf(file: Blob): string {
    const { subject, kind, fileName } = this.drawer.context!;
    if (fileName) return fileName;
    if (isFile(file)) return file.name;
    const extension = Object.keys(extensionToMimeTypes).find(
      (candidate) => extensionToMimeTypes[candidate] === file.type,
    );
    const kindName = kind === 'resume' ? 'resume' : 'cover letter';
    return `${subject.name} ${kindName}.${extension ?? 'pdf'}`;
  }
}

export const DocumentDrawer = observer(function DocumentDrawer() {
  const text = useText<Key>();
  const document = useController(() => new DocumentController());
  const { context } = document.drawer;
  if (!context) return null;
  const { subject, kind, fileName } = context;
  const title = kind === 'document' ? fileName! : text(`candidate.${kind}`);
  return (
    <DrawerFrame title={title} subtitle={subject.name}>
      <div className="candidate-paper">
        {document.hasFailed && <DownloadErrorAlert />}
        <PageViewer
          viewing={document.pageViewer}
          label={title}
          download={document.downloading}
          autoId="profileTab-view-document"
        />
      </div>
    </DrawerFrame>
  );
});
