export const en = {
  'arrange.title': 'Customize your dashboard',
  'arrange.order': 'Shown',
  'arrange.order.text': 'Drag them into the order you want. It applies to all your companies.',
  'arrange.order.touch':
    'Touch and hold a handle, then drag. The order applies to all your companies.',
  'arrange.order.none': 'Your dashboard is empty. Choose something to show below.',
  'arrange.hide': 'Hide {0}',
  'arrange.hidden': 'Hidden',
  'arrange.show': 'Show',
  'arrange.templates': 'Use a template',
  'arrange.templates.title': 'Choose a template',
  'arrange.template.usual': 'Everything',
  'arrange.template.usual.text': 'Everything available, in the standard order.',
  'arrange.template.short': 'Only the essentials',
  'arrange.template.short.text': 'What most people need every day.',
  'arrange.templates.back': 'Back to dashboard',
  'arrange.saved': 'Your dashboard is saved',
};
export type Key = keyof typeof en;
