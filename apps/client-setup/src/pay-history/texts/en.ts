export const en = {
  'setup.history.choose': 'What have you paid this year?',
  'setup.history.USE_CURRENT_YEAR': 'I have paid people in {0}',
  'setup.history.USE_CURRENT_YEAR.text':
    'We’ll continue from there. We need some files to get your {0} taxes right.',
  'setup.history.NOTHING_PAID': 'I haven’t paid anyone in {0}',
  'setup.history.NOTHING_PAID.text': 'Your first payroll with us will be your first of the year.',
  'setup.history.BEGIN_NEXT_YEAR': 'I’ll start with the first payroll of {1}',
  'setup.history.BEGIN_NEXT_YEAR.text':
    'Your current payroll provider finishes {0}, including that year’s tax forms.',
  'setup.history.optionMissing': 'Choose what you have paid this year.',
  'setup.history.recommended': '{0} (recommended)',
  'setup.history.quarter': 'When should we start filing your taxes?',
  'setup.history.quarterMissing': 'Choose a quarter.',
  'setup.history.quarterOf': 'Quarter {0} of {1}',
  'setup.history.change': 'Change',
  'setup.history.confirm': 'Is this correct?',
  'setup.history.confirm.text':
    'We use it to prepare your taxes. Changing it later can take a few days.',
  'setup.history.confirm.yes': 'Yes, continue',

  'setup.history.is.notStarted': 'We need some files from you',
  'setup.history.is.notStarted.text':
    'Ask your last payroll provider for reports covering the whole year.',
  'setup.history.is.actionNeeded': 'Some files are still missing',
  'setup.history.is.actionNeeded.text':
    'Send the payroll and tax files that aren’t marked as received, or ask us if you don’t have them. Then you can continue.',
  'setup.history.is.underReview': 'We’re reviewing your files',
  'setup.history.is.underReview.text':
    'We’ll write to you if anything is missing. You can still send more.',
  'setup.history.is.complete': 'We have everything',
  'setup.history.is.complete.text': 'We’ve received your earlier payrolls.',
  'setup.history.is.extractionNoOptionalProducts': 'We’re getting your payrolls for you',
  'setup.history.is.extractionNoOptionalProducts.text':
    'Your last provider sends them to us. You only send what we ask for.',
  'setup.history.is.extractionCompleteSelectedProduct': 'We have your payrolls',
  'setup.history.is.extractionCompleteSelectedProduct.text':
    'Your last provider sent them to us. We’ll contact you about the add-ons you chose.',
  'setup.history.is.extractionCompleteNotSelectedProduct': 'We have your payrolls',
  'setup.history.is.extractionCompleteNotSelectedProduct.text':
    'Your last provider sent them to us. If you’d like add-ons, ask us.',
  'setup.history.is.extractionNotCompleteSelectedProduct': 'We’re getting your payrolls for you',
  'setup.history.is.extractionNotCompleteSelectedProduct.text':
    'We still need files from you for the add-ons you chose.',
  'setup.history.is.extractionNotCompleteNotSelectedProduct': 'We’re getting your payrolls for you',
  'setup.history.is.extractionNotCompleteNotSelectedProduct.text':
    'Your last provider sends them to us. If you want add-ons, send their files too.',
  'setup.history.is.paidPeopleOptionalProductsComplete': 'We have everything',
  'setup.history.is.paidPeopleOptionalProductsComplete.text':
    'We’ve received your earlier payrolls and the files for your add-ons.',
  'setup.history.is.paidPeopleOptionalProductsNotComplete': 'We need some files from you',
  'setup.history.is.paidPeopleOptionalProductsNotComplete.text':
    'Send your earlier payrolls, and the files for any add-ons you want.',
  'setup.history.is.notPaidPeopleOptionalProductsCompleteSelectedProduct':
    'We have the files for your add-ons',
  'setup.history.is.notPaidPeopleOptionalProductsCompleteSelectedProduct.text':
    'You have no earlier payrolls to transfer.',
  'setup.history.is.notPaidPeopleOptionalProductsCompleteNotSelectedProduct':
    'Nothing left to send',
  'setup.history.is.notPaidPeopleOptionalProductsCompleteNotSelectedProduct.text':
    'You chose no add-ons and have no earlier payrolls to transfer.',
  'setup.history.is.notPaidPeopleOptionalProductsNotCompleteSelectedProduct':
    'We need files for your add-ons',
  'setup.history.is.notPaidPeopleOptionalProductsNotCompleteSelectedProduct.text':
    'You have no earlier payrolls to transfer.',
  'setup.history.is.notPaidPeopleOptionalProductsNotCompleteNotSelectedProduct':
    'Do you want any add-ons?',
  'setup.history.is.notPaidPeopleOptionalProductsNotCompleteNotSelectedProduct.text':
    'If you do, send their files. If not, there’s nothing to send.',
  'setup.history.is.noFilesNeededNoPriorWageOrOptionalProduct': 'Nothing to send',
  'setup.history.is.noFilesNeededNoPriorWageOrOptionalProduct.text':
    'You have no earlier payrolls to transfer.',

  'setup.files.payrolls.fileRowTitle': 'Payrolls',
  'setup.files.payrolls.fileRowSubtitle':
    'Choose what your files contain. One file can cover several items.',
  'setup.files.PAYROLL_REGISTERS.caption': 'Payroll registers for {0}',
  'setup.files.PAYROLL_REGISTERS.description': 'Every payroll, with each person’s pay.',
  'setup.files.YEAR_TO_DATE_WAGES.caption': 'Year-to-date wages for {0}',
  'setup.files.YEAR_TO_DATE_WAGES.description': 'For each person, by quarter.',
  'setup.files.taxes.fileRowTitle': 'Taxes',
  'setup.files.taxes.fileRowSubtitle': 'What you have filed and paid.',
  'setup.files.QUARTERLY_RETURNS.caption': 'Quarterly tax returns for {0}',
  'setup.files.QUARTERLY_RETURNS.description': 'Form 941 and your state returns.',
  'setup.files.TAX_LIABILITY.caption': 'Taxes for this quarter',
  'setup.files.TAX_LIABILITY.description': 'What you owe, and what you’ve already paid.',
  'setup.files.benefits.fileRowTitle': 'Benefits and time off',
  'setup.files.benefits.fileRowSubtitle': 'If your company has them.',
  'setup.files.DEDUCTIONS.caption': 'Deductions',
  'setup.files.DEDUCTIONS.description': 'Health plans, retirement, wage garnishments.',
  'setup.files.TIME_OFF_BALANCES.caption': 'Time off',
  'setup.files.TIME_OFF_BALANCES.description': 'Each person’s remaining balance.',
  'setup.files.WORKERS_COMPENSATION.caption': 'Workers’ compensation',
  'setup.files.WORKERS_COMPENSATION.description': 'The declaration page of your policy.',
  'setup.files.received': 'Received',
  'setup.files.examples': 'Examples: {0}',
  'setup.files.example': 'Download example',
  'setup.files.template': 'Download template',
  'setup.files.notSaved': 'The example didn’t download',

  'setup.files.send': 'Send files',
  'setup.files.pick': 'Files with your earlier payrolls',
  'setup.files.limits':
    'Up to {0} files at a time, {1} MB in total: PDF, Excel, Word, CSV, text or ZIP.',
  'setup.files.policyEnd': 'Last day of your workers’ compensation policy',
  'setup.files.policyUntil': 'policy until {0}',
  'setup.files.upload': 'Send',
  'setup.files.sent': 'Your files are sent.',
  'setup.files.remove': 'Remove {0}',
  'setup.files.categoryMissing': 'Choose what these files contain.',
  'setup.files.notSent': 'Some files weren’t sent: {0}.',
  'setup.files.failed': 'This file wasn’t sent. Try again.',
  'setup.files.maxBatchSize': 'These files are too large in total. Remove some.',
  'setup.files.maxFileCount': 'You can only send {0} files at a time. Remove some.',
  'setup.files.nameLengthLimit': 'The file name is longer than {0} characters. Rename the file.',
  'setup.files.fileNameInUse': 'There’s already a file with this name. Rename or remove this one.',
  'setup.files.wrongFileType': 'This file type isn’t supported.',
  'setup.files.invalidFileName': 'The file name needs an extension, such as “.pdf”.',
  'setup.files.slashNotAllowed': 'The file name can’t be empty or contain slashes.',
  'setup.files.empty': 'The file is empty. Choose another one.',

  'setup.files.uploaded': 'Your files',
  'setup.files.deleteFile': 'Delete {0}',
  'setup.files.delete': 'Delete this file?',
  'setup.files.delete.text': '“{0}” will be removed from the files you’ve sent us.',
  'setup.files.comments': 'Comments',
  'setup.files.generalComment': 'All files',
  'setup.files.noneNeeded': 'We don’t need any files',
  'setup.files.noneNeeded.text':
    'You have no earlier payrolls to transfer. If you aren’t sure, ask us.',
  'setup.files.askUs': 'Chat with us',
};
export type Key = keyof typeof en;
