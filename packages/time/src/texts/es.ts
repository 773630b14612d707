import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.shared.unassigned': 'Sin asignar',
  'app.time.shared.requiredField': 'Este campo es obligatorio.',
  'app.time.shared.useValidFormat': 'Ingrese una hora, por ejemplo 8:30 a. m.',
  'app.time.shared.thatTimeOverlapsPickAnother': 'Esta hora se superpone con otra. Elija una distinta.',

  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.title': 'Otra persona se adelantó',
  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.content':
    'Esto cambió mientras usted lo tenía abierto. Cárguelo de nuevo para ver los cambios y decida entonces.',
  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.action.button.label': 'Cargar de nuevo',

  'vandrel.app.time.shared.employee.availability.title': 'Cuándo puede trabajar',
  'vandrel.app.time.shared.employee.availability.allDay': 'Todo el día',
  'vandrel.app.time.shared.employee.availability.card.starttime.label': 'Desde',
  'vandrel.app.time.shared.employee.availability.card.endtime.label': 'Hasta',
  'vandrel.app.time.shared.employee.availability.reversed': 'Ingrese una hora posterior a la primera.',
  'vandrel.app.time.shared.employee.availability.add': 'Agregar horas',
  'vandrel.app.time.shared.employee.availability.remove': 'Quitar estas horas del {0}',
  'vandrel.app.time.shared.employee.availability.saved': 'Su disponibilidad está guardada.',

  'vandrel.app.time.shared.period.previous': 'Período anterior',
  'vandrel.app.time.shared.period.next': 'Período siguiente',
  'vandrel.app.time.shared.period.current': 'Hoy',
  'vandrel.app.time.shared.period.selection': 'Mostrar por',
  'vandrel.app.time.shared.period.PayPeriod': 'Período de pago',
  'vandrel.app.time.shared.period.Week': 'Semana',
  'vandrel.app.time.shared.period.CustomDates': 'Elegir fechas…',
  'vandrel.app.time.shared.period.change': 'Cambiar fechas',
  'vandrel.app.time.shared.period.choose': '¿Qué días desea ver?',
  'vandrel.app.time.shared.period.from': 'Primer día',
  'vandrel.app.time.shared.period.to': 'Último día',
  'vandrel.app.time.shared.period.show': 'Mostrar',
  'vandrel.app.time.shared.period.reversed': 'Elija un día posterior al primero.',
  'vandrel.app.time.shared.period.tooLong': 'Elija {0} días como máximo.',
  'vandrel.app.time.shared.period.failed': 'No podemos abrir ese período ahora. Inténtelo de nuevo.',
};
