import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.shared.unassigned': 'Sin asignar',
  'app.time.shared.requiredField': 'Este campo es obligatorio.',
  'app.time.shared.useValidFormat': 'Escriba una hora, por ejemplo 8:30 a. m.',
  'app.time.shared.thatTimeOverlapsPickAnother': 'Esta hora se superpone con otra. Elija una distinta.',

  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.title': 'Otra persona se adelantó',
  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.content':
    'Esto cambió mientras usted lo tenía abierto. Cárguelo de nuevo para ver los cambios y decida entonces.',
  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.action.button.label': 'Cargar de nuevo',
};
