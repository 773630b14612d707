export const en = {
  'vandrel.app.time.missingPunches.title': 'Missing punches',
  'vandrel.app.time.missingPunches.none': 'No missing punches',
  'vandrel.app.time.missingPunches.everybody': 'All employees',
  'vandrel.app.time.missingPunches.pending': 'Your manager still needs to review what you sent.',
  'vandrel.app.time.missingPunches.added': 'Missing punch added.',
  'vandrel.app.time.missingPunches.overtaken':
    'This day is already complete. Check its times on the time card.',
  'vandrel.app.time.missingPunches.nothing':
    'We can’t tell what’s missing here. Add it on the time card.',
  'vandrel.app.time.missingPunches.locked':
    'This day is locked. If its payroll has already run, these hours need to be paid in the next one.',
  'vandrel.app.time.missingPunches.noteMissing': 'Say what happened, without < or >.',
  'vandrel.app.time.missingPunches.editCard': 'Edit time card',
  'vandrel.app.time.missingPunches.details': 'Shift details',
  'vandrel.app.time.missingPunches.start': 'Start',
  'vandrel.app.time.missingPunches.end': 'End',
  'vandrel.app.time.missingPunches.missing': 'Missing',
};
export type Key = keyof typeof en;
