export const en = {
  'vandrel.app.time.admin.schedule.template.transfer': '{0}: {1}',
  'vandrel.app.time.admin.schedule.template.label': 'Schedule templates',
  'vandrel.app.time.admin.schedule.template.back': 'Schedule',
  'vandrel.app.time.admin.schedule.template.failed': 'We can’t open the templates right now',
  'vandrel.app.time.admin.schedule.template.none': 'No templates yet',
  'vandrel.app.time.admin.schedule.template.noneText':
    'A template holds repeating shifts. Publish it to add them to employees’ schedules.',
  'vandrel.app.time.admin.schedule.template.new': 'New template',
  'vandrel.app.time.admin.schedule.template.edit': 'Edit template',
  'vandrel.app.time.admin.schedule.template.delete': 'Delete template',
  'vandrel.app.time.admin.schedule.template.options': 'More for {0}',
  'vandrel.app.time.admin.schedule.template.repeats': 'Repeats every {0} days.',
  'vandrel.app.time.admin.schedule.template.repeatsDaily': 'Repeats every day.',
  'vandrel.app.time.admin.schedule.template.byHand': 'You publish it manually.',
  'vandrel.app.time.admin.schedule.template.automatic':
    'Publishes automatically. Published through {0} so far.',
  'vandrel.app.time.admin.schedule.template.automaticSoon': 'Publishes automatically.',
  'vandrel.app.time.admin.schedule.template.hours': 'Total hours: {0}',
  'vandrel.app.time.admin.schedule.template.shifts': 'Shifts of {0}',
  'vandrel.app.time.admin.schedule.template.days': 'Days',
  'vandrel.app.time.admin.schedule.template.day': 'Day {0}',
  'vandrel.app.time.admin.schedule.template.earlier': 'Earlier hours',
  'vandrel.app.time.admin.schedule.template.later': 'Later hours',
  'vandrel.app.time.admin.schedule.template.addOn': 'Add a shift on {0}, day {1}',
  'vandrel.app.time.admin.schedule.template.free': 'No shifts',
  'vandrel.app.time.admin.schedule.template.noShifts': 'This template has no shifts yet',
  'vandrel.app.time.admin.schedule.template.addShifts': 'Add shift',
  'vandrel.app.time.admin.schedule.template.dontShow': 'Don’t show this again',

  'vandrel.app.time.admin.schedule.template.assign': 'Assign employees',
  'vandrel.app.time.admin.schedule.template.assigned': 'Employees: {0}',
  'vandrel.app.time.admin.schedule.template.assign.apply': 'Apply',
  'vandrel.app.time.admin.schedule.template.assign.saved': 'The employees are assigned.',
  'vandrel.app.time.admin.schedule.template.assign.nobody': 'There’s no one to assign.',
  'vandrel.app.time.admin.schedule.template.assign.elsewhere':
    '{0} is assigned to another template and will be removed from it.',
  'vandrel.app.time.admin.schedule.template.assign.elsewhereMany':
    '{0} are assigned to other templates and will be removed from them.',
  'vandrel.app.time.admin.schedule.template.assign.other': '1 other',
  'vandrel.app.time.admin.schedule.template.assign.others': '{0} others',
  'vandrel.app.time.admin.schedule.template.employees': 'Assigned employees',
  'vandrel.app.time.admin.schedule.template.nobody': 'No one is assigned yet.',
  'vandrel.app.time.admin.schedule.template.ownedBy': 'Private template of {0}',

  'vandrel.app.time.admin.schedule.template.changed':
    'Someone else has changed the shifts of this template. Check them, then try again.',
  'vandrel.app.time.admin.schedule.template.saved': 'The template is saved.',
  'vandrel.app.time.admin.schedule.template.name': 'Name',
  'vandrel.app.time.admin.schedule.template.nameMissing': 'Enter a name.',
  'vandrel.app.time.admin.schedule.template.length': 'Repeats after how many days',
  'vandrel.app.time.admin.schedule.template.lengthWrong': 'Enter a number of days from 1 to {0}.',
  'vandrel.app.time.admin.schedule.template.start': 'Date of day 1',
  'vandrel.app.time.admin.schedule.template.owner': 'Owner',
  'vandrel.app.time.admin.schedule.template.me': 'Me',
  'vandrel.app.time.admin.schedule.template.isAutoPublish': 'Publish automatically',
  'vandrel.app.time.admin.schedule.template.isAutoPublish.hint':
    'New shifts are added for you, right on time.',
  'vandrel.app.time.admin.schedule.template.publishAt': 'Publish at',
  'vandrel.app.time.admin.schedule.template.publishUntil': 'Last day to publish (optional)',
  'vandrel.app.time.admin.schedule.template.overridesTemplates':
    'Replace shifts of other templates',
  'vandrel.app.time.admin.schedule.template.overridesTemplates.hint':
    'Employee shifts that were automatically added by other templates will be replaced.',
  'vandrel.app.time.admin.schedule.template.overridesByHand': 'Replace shifts added manually',
  'vandrel.app.time.admin.schedule.template.overridesByHand.hint':
    'Schedules that were manually created will be replaced.',
  'vandrel.app.time.admin.schedule.template.isPrivate': 'Private',
  'vandrel.app.time.admin.schedule.template.isPrivate.hint': 'Only visible to its owner.',

  'vandrel.app.time.admin.schedule.template.publish': 'Publish',
  'vandrel.app.time.admin.schedule.template.publish.hint':
    'Choose the days when employees get these shifts.',
  'vandrel.app.time.admin.schedule.template.publish.autoHint':
    'Choose the first day employees get these shifts.',
  'vandrel.app.time.admin.schedule.template.publish.from': 'First day',
  'vandrel.app.time.admin.schedule.template.publish.to': 'Last day',
  'vandrel.app.time.admin.schedule.template.publish.effective': 'From',
  'vandrel.app.time.admin.schedule.template.grid.header.button.publish.toast.success':
    'The template is published.',
  'vandrel.app.time.admin.schedule.template.left.card.delete.message':
    '“{0}” will be deleted. Shifts you’ve already published won’t change.',
  'vandrel.app.time.admin.schedule.template.left.card.delete.successToast': '“{0}” is deleted.',
};
export type Key = keyof typeof en;
