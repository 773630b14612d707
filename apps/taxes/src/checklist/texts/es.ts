import type { Key } from './en';

export const es: Record<Key, string> = {
  'taxes.checklist.title': 'Lista de impuestos',
  'taxes.checklist.quarter': 'Trimestre {0}',
  'taxes.checklist.due': 'Vence el {0}',
  'taxes.checklist.none': 'Nada pendiente',
  'taxes.checklist.noneText': 'Su empresa no tiene una lista para este trimestre.',
  'taxes.checklist.item': 'Tarea',
  'taxes.checklist.unnamed': 'Tarea sin nombre',
  'taxes.checklist.status': 'Estado',
  'taxes.checklist.actions': 'Acciones',
  'taxes.checklist.more': 'Más para “{0}”',
  'taxes.checklist.review': 'Revisar',
  'taxes.checklist.view': 'Ver',
  'taxes.checklist.incomplete': 'Incompleto',
  'taxes.checklist.complete': 'Completado',
  'taxes.checklist.ignored': 'No corresponde',

  'taxes.checklist.howTo': 'Cómo completarlo',
  'taxes.checklist.deadline': 'vencimiento',
  'taxes.checklist.question': '¿En qué estado está esta tarea?',
  'taxes.checklist.choose': 'Elija una opción.',
  'taxes.checklist.confirm': 'Confirmar',
  'taxes.checklist.saved': 'El estado está guardado.',
};
