import { NativeError } from '@vandrel/framework/errors';
import { PageViewer, PageViewerController } from '@vandrel/pdf/viewer';
import { openFullPageDialog } from '../full-page-dialog';

/** Shows a PDF over the page until the user closes it. Resolves when the PDF is visible. */
export async function showPdf(title: string, file: Blob): Promise<void> {
  const viewing = new PageViewerController();
  const { close, closePromise } = openFullPageDialog({
    name: 'pdf-overlay',
    title,
    children: <PageViewer viewing={viewing} label={title} />,
  });
  void closePromise.then(viewing.end);
  await viewing.show(async () => file);
  if (viewing.state === 'open' || viewing.state === 'opening') return;
  close();
  throw new NativeError(`The file is ${viewing.state}.`, {
    severity: 'NONE',
    code: 'ERROR_UNREADABLE',
    cause: viewing.error,
  });
}
