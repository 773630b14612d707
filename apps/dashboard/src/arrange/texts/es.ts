import type { Key } from './en';

export const es: Record<Key, string> = {
  'arrange.title': 'Personalice su tablero',
  'arrange.order': 'Visible',
  'arrange.order.text':
    'Arrastre los elementos para ordenarlos. El orden vale para todas sus empresas.',
  'arrange.order.touch':
    'Mantenga el dedo sobre un control y arrastre. El orden vale para todas sus empresas.',
  'arrange.order.none': 'Su tablero está vacío. Elija algo para mostrar aquí abajo.',
  'arrange.hide': 'Ocultar {0}',
  'arrange.hidden': 'Oculto',
  'arrange.show': 'Mostrar',
  'arrange.templates': 'Usar una plantilla',
  'arrange.templates.title': 'Elija una plantilla',
  'arrange.template.usual': 'Todo',
  'arrange.template.usual.text': 'Todo lo disponible, en el orden habitual.',
  'arrange.template.short': 'Solo lo esencial',
  'arrange.template.short.text': 'Lo que la mayoría necesita cada día.',
  'arrange.templates.back': 'Volver al tablero',
  'arrange.saved': 'Su tablero está guardado',
};
