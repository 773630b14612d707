export const en = {
  'pdf.download': 'Download',
  'pdf.downloading': 'Downloading…',
  'pdf.zoomIn': 'Zoom in',
  'pdf.zoomOut': 'Zoom out',
  'pdf.zoom': '{0}%',
  'pdf.closeUp': 'Enlarge page',
  'pdf.wholePage': 'Show whole page',
  'pdf.page': '{0}, page {1} of {2}',
  'pdf.unsupported': 'This type of file can’t be shown here',
  'pdf.unsupportedText': 'Download it to open it on your device.',
  'pdf.damaged': 'This file is damaged',
  'pdf.damagedText': 'We can’t show its pages. Download it to try opening it in another program.',
  'pdf.protected': 'This file is password-protected',
  'pdf.protectedText': 'Download it, and enter the password when you open it.',
  'pdf.failed': 'The pages couldn’t be shown',
};

export type Key = keyof typeof en;
