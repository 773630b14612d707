import type { Key } from './en';

export const es: Record<Key, string> = {
  'arrange.title': 'Organizar su tablero',
  'arrange.order': 'Lo que se muestra, en orden',
  'arrange.order.text': 'Arrastre cada elemento a su lugar. El orden vale para todas sus empresas.',
  'arrange.order.touch': 'Mantenga el dedo un momento sobre un control y arrastre. El orden vale para todas sus empresas.',
  'arrange.order.none': 'Su tablero está vacío. Vuelva a mostrar algo aquí abajo.',
  'arrange.hide': 'Quitar {0}',
  'arrange.hidden': 'Lo que no se muestra',
  'arrange.show': 'Mostrar',
  'arrange.templates': 'Partir de un modelo',
  'arrange.templates.title': '¿De qué desea partir?',
  'arrange.template.usual': 'Todo',
  'arrange.template.usual.text': 'Todo lo que hay, en el orden habitual.',
  'arrange.template.short': 'Solo lo esencial',
  'arrange.template.short.text': 'Lo que la mayoría necesita cada día.',
  'arrange.templates.back': 'Volver a mi tablero',
  'arrange.saved': 'Su tablero está organizado',
};
