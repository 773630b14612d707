export const en = {
  'vandrel.app.candidatemanagement.drawers.preferences.header.title': 'Hiring preferences',

  'process.templates': 'Hiring processes',
  'process.templates.text': 'The stages that applicants go through, and what happens by itself in each.',
  'process.templates.hint':
    'Each job copies the stages of one of these. Jobs that are there already keep theirs, whatever you change here.',
  'process.templates.none': 'No hiring processes yet',
  'process.templates.noneText': 'New jobs begin with the first one that you add.',
  'process.default': 'For new jobs.',
  'process.options': 'Options',
  'process.optionsFor': 'Options for {0}',

  'process.add': 'Add a hiring process',
  'process.edit': 'Edit hiring process',
  'process.saved': 'The hiring process is saved.',
  'process.gone': 'Somebody has deleted this hiring process. Add a new one if you still need it.',
  'process.unsaved': 'What you have changed in this hiring process, its stages and its automated actions, will be lost.',
  'process.deleted': '“{0}” is deleted.',
  'process.delete.header': 'Delete this hiring process?',
  'process.delete.text':
    '“{0}” goes with its stages and automated actions, and no job can be given it any more. Jobs that have it keep their stages.',

  'process.ofJob': 'Hiring process of this job',
  'process.ofJob.text': 'The job has copied these stages from “{0}”. What you change here changes no other job.',
  'process.ofJob.ownText': 'These stages are the job’s own. What you change here changes no other job.',

  'process.name': 'Name',
  'process.name.missing': 'Give the hiring process a name.',
  'process.name.taken': 'Another hiring process is called “{0}”. Choose a different name.',

  'process.stages': 'Stages',
  'process.stages.text': 'Whoever applies begins in the first one.',
  'process.ends': 'How it ends',
  'process.stage': 'Stage {0}',
  'process.stage.add': 'Add a stage',
  'process.stage.missing': 'Give the stage a name.',
  'process.stage.repeated': 'Another stage has this name. Choose a different one.',
  'process.stage.hired': 'Only a hire leads here',
  'process.stage.remove': 'Delete {0}',
  'process.stage.remove.header': 'Delete this stage?',
  'process.stage.remove.text': '“{0}” will be gone from this hiring process.',
  'process.stage.remove.actions': '“{0}” will be gone from this hiring process, with its automated actions.',

  'process.reset': 'Reset stages',
  'process.reset.header': 'Reset the stages?',
  'process.reset.text':
    'Stages and automated actions become what they were when you opened this. What you have changed in them will be lost.',

  'process.first.applied': 'New',
  'process.first.interview': 'Interview',
  'process.first.hired': 'Hired',
  'process.first.declined': 'Not selected',

  'process.actions': 'Automated actions',
  'process.actions.text': 'When somebody reaches a stage, the portal can write to them, or ask colleagues what they think of them.',
  'process.actions.one': '1 automated action',
  'process.actions.count': '{0} automated actions',
  'process.actions.none': 'Nothing happens by itself yet.',
  'process.actions.noneText': 'Nothing happens by itself yet. Add a message to applicants, or a request for feedback.',
  'process.actions.choose': 'Choose actions',
  'process.actions.change': 'Change actions',
  'process.actions.add': 'Add an action',
  'process.actions.update': 'Update',
  'process.actions.unsaved': 'What you have changed in these automated actions will be lost.',

  'process.action.SEND_MESSAGE': 'Message to the applicant',
  'process.action.REQUEST_FEEDBACK': 'Request for feedback',
  'process.action.thanks': 'Thank you for your interest in working with us. We will write to you soon.',
  'process.action.reached': 'When somebody reaches “{0}”',
  'process.action.remove': 'Remove: {0}',
  'process.action.stage': 'When somebody reaches',
  'process.action.stage.missing': 'Choose a stage.',
  'process.action.choose': 'Choose',
  'process.action.text': 'Message',
  'process.action.text.missing': 'Write what the applicant reads.',
  'process.action.people': 'Who is asked',
  'process.action.people.choose': 'Choose colleagues',
  'process.action.people.left': 'Somebody who has left',
  'process.action.people.missing': 'Choose who is asked when somebody reaches “{0}”.',
};

export type Key = keyof typeof en;
