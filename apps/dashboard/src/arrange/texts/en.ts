export const en = {
  'arrange.title': 'Arrange your dashboard',
  'arrange.order': 'Shown, from first to last',
  'arrange.order.text': 'Drag them into your order. It holds for all your companies.',
  'arrange.order.touch': 'Keep your finger on a handle for a moment, then drag. The order holds for all your companies.',
  'arrange.order.none': 'Your dashboard is empty. Show something again below.',
  'arrange.hide': 'Leave out {0}',
  'arrange.hidden': 'Left out',
  'arrange.show': 'Show',
  'arrange.templates': 'Start from a template',
  'arrange.templates.title': 'What do you want to start from?',
  'arrange.template.usual': 'Everything',
  'arrange.template.usual.text': 'All there is, in the usual order.',
  'arrange.template.short': 'Only the essentials',
  'arrange.template.short.text': 'What most people need every day.',
  'arrange.templates.back': 'Back to my dashboard',
  'arrange.saved': 'Your dashboard is arranged',
};
export type Key = keyof typeof en;
