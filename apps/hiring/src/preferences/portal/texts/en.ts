export const en = {
  portal: 'Job portal',
  'portal.text': 'How applicants see your company: its name, logo, photo and color.',
  'portal.customize': 'Customize job portal',
  'portal.customizeShort': 'Customize',
  'portal.setUp': 'Set up',
  'portal.setUpText':
    'This page shows all your open jobs. Add your logo and color so applicants recognize your company.',
  'portal.readyText': 'This page shows all your open jobs.',
  'portal.open': 'Open job portal',
  'portal.saved': 'The job portal is saved.',
  'portal.unsaved':
    'Your changes to the job portal’s text, address and color will be lost. Images are already saved.',

  'portal.companyName': 'Company name',
  'portal.companyNameMissing': 'Enter the company’s name.',
  'portal.description': 'About the company',
  'portal.urlName': 'Address of the page',
  'portal.urlNameWrong':
    'Use 3 to 60 lowercase letters (a to z), digits and single hyphens between them.',
  'portal.address': 'Applicants find your jobs at {0}',
  'portal.moved': 'Once you save, links to the old address will stop working.',
  'portal.color': 'Color',
  'portal.colorText': 'Such as #0a7d5b. If you leave this empty, the page is gray.',
  'portal.colorWrong': 'Write the color like #0a7d5b.',
  'portal.colorChoose': 'Choose color',

  'portal.image.LOGO': 'Logo',
  'portal.image.PHOTO': 'Photo',
  'portal.image.LOGO.none': 'No logo yet. Applicants see the company’s name.',
  'portal.image.PHOTO.none': 'No photo yet. Add one of your shop or your team.',
  'portal.image.LOGO.upload': 'Upload logo',
  'portal.image.PHOTO.upload': 'Upload photo',
  'portal.image.LOGO.update': 'Change logo',
  'portal.image.PHOTO.update': 'Change photo',
  'portal.image.LOGO.remove': 'Remove logo',
  'portal.image.PHOTO.remove': 'Remove photo',
  'portal.image.LOGO.removeHeader': 'Remove the logo?',
  'portal.image.PHOTO.removeHeader': 'Remove the photo?',
  'portal.image.removeText':
    'Applicants will no longer see it. To restore it, you’ll need the file.',
  'portal.image.limits': 'PNG or JPEG, up to {0} MB. Applicants see it as soon as it’s uploaded.',
  'portal.image.upload': 'Upload',
  'portal.image.uploaded': 'Applicants now see the new image.',
  'portal.image.unsaved': 'You’ll have to choose the image again.',
};

export type Key = keyof typeof en;
