export const en = {
  'vandrel.app.candidatemanagement.drawers.preferences.header.title': 'Hiring preferences',

  'process.templates': 'Hiring processes',
  'process.templates.text': 'The stages applicants go through, and the automated actions in each.',
  'process.templates.hint':
    'Each new job copies its stages from one of these. Changes here don’t affect existing jobs.',
  'process.templates.none': 'No hiring processes yet',
  'process.templates.noneText': 'New jobs begin with the first one that you add.',
  'process.default': 'For new jobs.',
  'process.options': 'Options',
  'process.optionsFor': 'Options for {0}',

  'process.add': 'Add hiring process',
  'process.edit': 'Edit hiring process',
  'process.saved': 'The hiring process is saved.',
  'process.gone': 'Someone deleted this hiring process. Add a new one if you still need it.',
  'process.unsaved':
    'Your changes to this hiring process, its stages and its automated actions will be lost.',
  'process.deleted': '“{0}” is deleted.',
  'process.delete.header': 'Delete this hiring process?',
  'process.delete.text':
    '“{0}” will be deleted with its stages and automated actions, and new jobs can’t use it. Jobs that already use it keep their stages.',

  'process.ofJob': 'Hiring process of this job',
  'process.ofJob.text':
    'This job copied its stages from “{0}”. Changes here don’t affect other jobs.',
  'process.ofJob.ownText': 'This job has its own stages. Changes here don’t affect other jobs.',

  'process.name': 'Name',
  'process.name.missing': 'Give the hiring process a name.',
  'process.name.taken': 'Another hiring process is called “{0}”. Choose a different name.',

  'process.stages': 'Stages',
  'process.stages.text': 'Applicants start in the first stage.',
  'process.ends': 'Final stages',
  'process.stage': 'Stage {0}',
  'process.stage.add': 'Add stage',
  'process.stage.missing': 'Give the stage a name.',
  'process.stage.repeated': 'Another stage has this name. Choose a different one.',
  'process.stage.hired': 'Reached only by hiring the candidate',
  'process.stage.remove': 'Delete {0}',
  'process.stage.remove.header': 'Delete this stage?',
  'process.stage.remove.text': '“{0}” will be removed from this hiring process.',
  'process.stage.remove.actions':
    '“{0}” and its automated actions will be removed from this hiring process.',

  'process.reset': 'Reset stages',
  'process.reset.header': 'Reset the stages?',
  'process.reset.text':
    'Stages and automated actions go back to what they were when you opened this. Your changes will be lost.',

  'process.first.applied': 'New',
  'process.first.interview': 'Interview',
  'process.first.hired': 'Hired',
  'process.first.declined': 'Not selected',

  'process.actions': 'Automated actions',
  'process.actions.text':
    'When a candidate reaches a stage, the portal can message them or ask colleagues for feedback.',
  'process.actions.one': '1 automated action',
  'process.actions.count': '{0} automated actions',
  'process.actions.none': 'No automated actions yet.',
  'process.actions.noneText':
    'No automated actions yet. Add a message to applicants or a request for feedback.',
  'process.actions.choose': 'Choose actions',
  'process.actions.change': 'Change actions',
  'process.actions.add': 'Add action',
  'process.actions.update': 'Update',
  'process.actions.unsaved': 'Your changes to these automated actions will be lost.',

  'process.action.SEND_MESSAGE': 'Message to the applicant',
  'process.action.REQUEST_FEEDBACK': 'Request for feedback',
  'process.action.thanks':
    'Thank you for your interest in working with us. We will write to you soon.',
  'process.action.reached': 'When a candidate reaches “{0}”',
  'process.action.remove': 'Remove: {0}',
  'process.action.stage': 'When a candidate reaches',
  'process.action.stage.missing': 'Choose a stage.',
  'process.action.choose': 'Choose',
  'process.action.text': 'Message',
  'process.action.text.missing': 'Write a message.',
  'process.action.people': 'Who is asked',
  'process.action.people.choose': 'Choose colleagues',
  'process.action.people.left': 'Former colleague',
  'process.action.people.missing': 'Choose who is asked when a candidate reaches “{0}”.',
};

export type Key = keyof typeof en;
