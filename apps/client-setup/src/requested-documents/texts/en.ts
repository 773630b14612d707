export const en = {
  'setup.requests': 'Documents we need',
  'setup.requests.list': 'To send',
  'setup.requests.none': 'We don’t need any documents from you',
  'setup.requests.WORKERS_COMP.taskTitle':
    'Workers’ Comp declaration page and employee assignments',
  'setup.requests.WORKERS_COMP.taskSubtitle':
    'An overview often found in the first part of your Workers’ Comp policy, and class code assignments by employee.',
  'setup.requests.TAX_LETTER.taskTitle': 'Letter with your tax rates',
  'setup.requests.TAX_LETTER.taskSubtitle': 'Your state sends it once a year.',
  'setup.requests.files': 'Sent: {0}',
  'setup.requests.pick': 'Choose the file',
  'setup.requests.pickText': 'A PDF or image of up to {0} MB.',
  'setup.requests.send': 'Send',
  'setup.requests.sent': 'We’ve received it and will let you know once we’ve reviewed it.',
  'setup.requests.failed': 'This isn’t working right now',
  'setup.requests.failedText': 'Nothing you’ve sent is lost.',
  'setup.requests.bannerTitle': 'Answer one question first',
  'setup.requests.bannerMessage': 'It tells us which documents we don’t need.',
  'setup.requests.testHeader': 'Payrolls of 2024',
  'setup.requests.wizard.first': 'Your payrolls',
  'setup.requests.wizard.second': 'What we need',
  'setup.requests.wizard.paid': 'Have the reports of your last payrolls ready.',
  'setup.requests.wizard.unpaid': 'You don’t need anything from earlier payrolls.',
};
export type Key = keyof typeof en;
