/*
 * Shows a file list fed from records, two of them with notifications, and one filled with elements
 * of the page. The records go in as a property, together with the callback that takes one out.
 */
import '@vandrel/quon/file-list';
import type { FileRecord } from '@vandrel/quon/file-list';
import '@vandrel/zarnet/file';
import '@vandrel/zarnet/file-picker';
import { html } from 'lit';
import type { Page } from '../page';

const files: FileRecord[] = [
  { name: 'Payroll register.pdf', type: 'application/pdf', url: '/register.pdf' },
  {
    name: 'Old rates.xls',
    type: 'application/vnd.ms-excel',
    notifications: [
      {
        severity: 'warning',
        caption: 'This is an old format',
        message: 'Some colors may be lost.',
      },
    ],
  },
  {
    name: 'Everything.zip',
    type: 'application/zip',
    notifications: [
      { severity: 'error', caption: 'The file is too large', message: 'Choose one below 5 MB.' },
    ],
  },
];

/**
 * Acts on the first quon-file-list in the document and assigns a new array, so the shared records
 * above stay as they are. Files are compared by identity: it needs the very object from the list,
 * as an equal copy would remove nothing.
 */
const remove = (file: FileRecord) => {
  const list = document.querySelector('quon-file-list')!;
  list.files = list.files.filter((one) => one !== file);
};

export const page: Page = {
  states: {
    'With errors and warnings': () =>
      html`<quon-file-list class="zrt-flex" .files=${files} .removeFile=${remove}></quon-file-list>`,
    'With content of the page': () => html`
      <quon-file-list class="zrt-flex">
        <zrt-file-picker slot="picker"><input id="gallery-files" type="file" multiple aria-label="Files" /></zrt-file-picker>
        <zrt-file icon="pdf"><span slot="caption">Employee handbook 2025.pdf</span></zrt-file>
      </quon-file-list>
    `,
  },
};
