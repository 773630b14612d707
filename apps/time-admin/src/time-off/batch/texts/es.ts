import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.admin.timeOff.batch': 'Edición masiva de tiempo libre',
  'vandrel.app.time.admin.timeOff.batch.hours': 'Horas',
  'vandrel.app.time.admin.timeOff.batch.type': 'Tipo de tiempo libre',
  'vandrel.app.time.admin.timeOff.batch.date': 'Fecha',
  'vandrel.app.time.admin.timeOff.batch.totalHours': 'Total de horas',
  'vandrel.app.time.admin.timeOff.batch.anchor': 'Punto de partida',
  'vandrel.app.time.admin.timeOff.batch.note': 'Nota',
  'vandrel.app.time.admin.timeOff.batch.people': 'Empleados',
  'vandrel.app.time.admin.timeOff.batch.yes': 'Sí',
  'vandrel.app.time.admin.timeOff.batch.no': 'No',
  'vandrel.app.time.admin.timeOff.batch.only': 'Solo empleados con {0}',
  'vandrel.app.time.admin.timeOff.batch.only.text':
    'Los empleados que no tienen este tipo de tiempo libre ese día no aparecen en la lista.',

  'vandrel.app.time.admin.timeOff.batch.available': 'Saldo actual',
  'vandrel.app.time.admin.timeOff.batch.added': 'Cambio',
  'vandrel.app.time.admin.timeOff.batch.balanceThen': 'Saldo nuevo',
  'vandrel.app.time.admin.timeOff.batch.taken': 'Tiempo libre',
  'vandrel.app.time.admin.timeOff.batch.balancesFailed':
    'No podemos cargar los saldos en este momento',

  'vandrel.app.time.admin.timeOff.batch.adjust.text':
    'Sume horas a los saldos, reste horas o fije un saldo nuevo.',
  'vandrel.app.time.admin.timeOff.batch.adjustFault.missing':
    'Ingrese las horas, por ejemplo 4 o -1.5. No pueden ser 0.',
  'vandrel.app.time.admin.timeOff.batch.adjustFault.balance':
    'Ingrese el saldo en horas, por ejemplo 40 o 0.',
  'vandrel.app.time.admin.timeOff.batch.adjustFault.format':
    'Ingrese un número con dos decimales como máximo, por ejemplo -1.5, u horas y minutos, por ejemplo 7:30.',
  'vandrel.app.time.admin.timeOff.batch.adjustFault.range': 'Ingrese 999.99 horas como máximo.',

  'vandrel.app.time.admin.timeOff.batch.schedule.text':
    'Dé a todos los mismos días libres, por ejemplo un día festivo de la empresa.',
  'vandrel.app.time.admin.timeOff.batch.usualStart':
    'Empezar cuando comienza la jornada de cada empleado',

  'vandrel.app.time.admin.timeOff.batch.pause.text':
    'Detenga la acumulación de tiempo libre por un tiempo, por ejemplo durante un cierre.',

  'vandrel.app.time.admin.timeOff.batch.recalculate': 'Recalcular saldos',
  'vandrel.app.time.admin.timeOff.batch.recalculate.text':
    'Calcule los saldos de nuevo, por ejemplo después de cambiar una política.',
  'vandrel.app.time.admin.timeOff.batch.recalculate.done': 'Los saldos se recalcularon.',

  'vandrel.app.time.admin.timeOff.batch.import': 'Ingresar horas acumuladas',
  'vandrel.app.time.admin.timeOff.batch.import.text':
    'Ingrese las horas que acumuló cada empleado, todo en una página.',
  'vandrel.app.time.admin.timeOff.batch.import.done': 'Las horas se agregaron.',
  'vandrel.app.time.admin.timeOff.batch.since': 'Acumuladas el',
  'vandrel.app.time.admin.timeOff.batch.hoursOf': 'Horas de {0}',
  'vandrel.app.time.admin.timeOff.batch.hoursWrong':
    'Ingrese de 0 a 999.99 horas, por ejemplo 7.5 o 7:30, con dos decimales como máximo.',
  'vandrel.app.time.admin.timeOff.batch.import.nobody': 'Nadie tiene este tipo de tiempo libre',
  'vandrel.app.time.admin.timeOff.batch.import.total':
    'Empleados con horas: {0}. Total de horas: {1}.',
  'vandrel.app.time.admin.timeOff.batch.import.same': 'Las mismas horas para muchos empleados',
  'vandrel.app.time.admin.timeOff.batch.import.fill': 'Completar los campos vacíos ({0})',
  'vandrel.app.time.admin.timeOff.batch.import.fillFirst':
    'Complete la lista con estas horas o vacíe este campo.',
  'vandrel.app.time.admin.timeOff.batch.import.clear': 'Vaciar toda la lista ({0})',
  'vandrel.app.time.admin.timeOff.batch.import.none': 'Ingrese horas para al menos un empleado.',
  'vandrel.app.time.admin.timeOff.batch.import.wrong':
    'Algunas horas no se pueden usar ({1}). Revise las de: {0}',
  'vandrel.app.time.admin.timeOff.batch.import.gone':
    'Empleados que no tienen este tipo de tiempo libre: {0}. No recibirán las horas que ingresó.',
  'vandrel.app.time.admin.timeOff.batch.import.confirm': '¿Agregar estas horas?',
  'vandrel.app.time.admin.timeOff.batch.import.confirm.do': 'Agregar horas',
};
