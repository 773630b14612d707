export const en = {
  'pdf.download': 'Download',
  'pdf.downloading': 'Downloading …',
  'pdf.zoomIn': 'Enlarge',
  'pdf.zoomOut': 'Reduce',
  'pdf.zoom': '{0}%',
  'pdf.page': '{0}, page {1} of {2}',
  'pdf.unsupported': 'This kind of file can’t be shown here',
  'pdf.unsupportedText': 'Download it to open it on your device.',
  'pdf.damaged': 'This file is damaged',
  'pdf.damagedText': 'Its pages can’t be shown. Another program may still open it: download it to try.',
  'pdf.protected': 'This file is protected by a password',
  'pdf.protectedText': 'Download it, and enter the password when you open it.',
  'pdf.failed': 'The pages could not be shown',
};

export type Key = keyof typeof en;
