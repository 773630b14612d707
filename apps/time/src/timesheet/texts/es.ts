import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.areYouSure': 'Confirme el cambio',
  'app.time.timesheet.failed': 'No podemos abrir su hoja de horas en este momento',
  'app.time.timesheet.total': 'Total',
  'app.time.timesheet.hoursShort': 'h',
  'app.time.timesheet.type': 'Tipo',
  'app.time.timesheet.start': 'Inicio',
  'app.time.timesheet.end': 'Fin',
  'app.time.timesheet.hours': 'Horas',
  'app.time.timesheet.place': 'Departamento',
  'app.time.timesheet.note': 'Nota',
  'app.time.timesheet.day': 'Día',
  'app.time.timesheet.noType': 'Elegir',
  'app.time.timesheet.add': 'Agregar horas',
  'app.time.timesheet.delete': 'Eliminar estas horas',
  'app.time.timesheet.empty': 'Sin horas',
  'app.time.timesheet.locked':
    'Este día está bloqueado. Consulte a su gerente si algo no está bien.',
  'app.time.timesheet.closed':
    'Ya no puede cambiar estas horas. Si algo no es correcto, consulte a su gerente.',
  'app.time.timesheet.cancel': 'Cancelar',
  'app.time.timesheet.submit': 'Enviar',
  'app.time.timesheet.done': 'Listo',
  'app.time.timesheet.entry': 'Horas',
  'app.time.timesheet.marked': 'Revise este día',

  'app.time.timesheet.fault.payType': 'Elija un tipo.',
  'app.time.timesheet.fault.timeMissing': 'Ingrese la hora de inicio y de fin.',
  'app.time.timesheet.fault.time': 'Ingrese horas como 8:30 a. m.',
  'app.time.timesheet.fault.overlap': 'Se superpone con otras horas.',
  'app.time.timesheet.fault.length': 'Las horas de inicio y de fin son iguales.',
  'app.time.timesheet.fault.hours': 'Ingrese más de 0 horas y hasta 24, como 7.5 o 7:30.',
  'app.time.timesheet.fault.org': 'Elija un departamento.',
  'app.time.timesheet.fault.noteMissing': 'Agregue una nota que explique el cambio.',

  'app.time.employee.timesheet.autofill': 'Autocompletar',
  'app.time.employee.timesheet.autofill.text': '¿Con qué desea empezar?',
  'app.time.employee.timesheet.autofill.schedule': 'Mi horario',
  'app.time.employee.timesheet.autofill.previousWeek': 'Las horas de la semana pasada',
  'app.time.employee.timesheet.autofill.previousPeriod': 'Las horas del período de pago anterior',
  'app.time.employee.timesheet.autofill.apply': 'Llenar',
  'app.time.employee.timesheet.autofill.none': 'No había nada con qué llenarla.',
  'app.time.employee.timesheet.autofill.done': 'Revise las horas y luego envíelas.',
  'app.time.employee.timesheet.autofill.kept':
    'Los días con tiempo libre o con horas aprobadas o bloqueadas quedan como están.',
  'app.time.employee.timesheet.autofill.nonWork': 'El tiempo libre no se copia.',
  'app.time.employee.timesheet.autofill.payType':
    'Se omitieron algunas horas: su tipo no se puede registrar ese día.',
  'app.time.employee.timesheet.autofill.levels': 'Algunas horas están ahora en otro departamento.',
  'app.time.employee.timesheet.autofillDeleteWork.header': '¿Reemplazar sus horas?',
  'app.time.employee.timesheet.autofillDeleteWork.confirmation':
    'Autocompletar reemplaza las horas de los días que llena.',
  'app.time.employee.timesheet.delete.confirmation': '¿Desea eliminar estas horas?',

  'app.time.employee.timesheet.refused':
    'Su hoja de horas no se aceptó. Revise sus horas e inténtelo de nuevo.',
  'app.time.employee.timesheet.meanwhile.header': '¿Ya están registradas estas horas?',
  'app.time.employee.timesheet.meanwhile':
    'Desde que abrió esta hoja de horas se registraron horas en estos días: {0}. Si envía las suyas, contarán las dos.',
  'app.time.employee.timesheet.meanwhile.submit': 'Enviar también las mías',
  'app.time.employee.timesheet.changed.header': '¿Desea reemplazar las horas modificadas?',
  'app.time.employee.timesheet.changed':
    'Desde que abrió esta hoja de horas se modificaron horas en estos días: {0}. Si envía las suyas, las reemplazarán.',
  'app.time.employee.timesheet.changed.submit': 'Enviar las mías',
  'app.time.employee.timesheet.maxNegative':
    'No le queda tanto tiempo libre. Sus horas no se guardaron.',
  'app.time.employee.timesheet.disabledTitle': 'No puede enviar hojas de horas en este momento',
  'app.time.employee.timesheet.disabled':
    'Su empresa las ha desactivado. Sus horas no se guardaron.',
  'app.time.employee.timesheet.requiredOrgsTitle': 'Falta un departamento',
  'app.time.employee.timesheet.requiredOrgs':
    'Algunas de sus horas necesitan un departamento. No se guardaron: ingréselas de nuevo.',
};
