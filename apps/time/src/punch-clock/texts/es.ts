import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.punch.title': 'Reloj de entrada y salida',
  'app.time.punch.failed': 'Ahora no podemos mostrar su reloj',
  'app.time.punch.status.absent': 'Aún no registró su entrada',
  'app.time.punch.status.out': 'Fuera del trabajo',
  'app.time.punch.status.working': 'En el trabajo',
  'app.time.punch.status.atMeal': 'En pausa para comer',
  'app.time.punch.status.onBreak': 'En un descanso',
  'app.time.punch.last': 'Último registro {0}',
  'app.time.punch.yesterday': 'ayer, {0}',
  'app.time.punch.shift': 'Desde el registro',
  'app.time.punch.today': 'Trabajado hoy',
  'app.time.punch.hours': 'h',
  'app.time.punch.clockIn': 'Registrar entrada',
  'app.time.punch.clockOut': 'Registrar salida',
  'app.time.punch.beginMeal': 'Iniciar comida',
  'app.time.punch.endMeal': 'Terminar comida',
  'app.time.punch.beginBreak': 'Iniciar descanso',
  'app.time.punch.endBreak': 'Terminar descanso',
  'app.time.punch.transfer': 'Registrar traslado',
  'app.time.punch.callback': 'Registrar entrada por llamada',
  'app.time.punch.more': 'Más registros',
  'app.time.punch.elsewhere':
    'Aquí no puede registrar sus horas. Use el reloj del trabajo o consulte a su gerente.',
  'app.time.punch.typed': 'Ingrese sus horas en su tarjeta de tiempo.',
  'app.time.punch.fill': 'Ingresar mis horas',
  'app.time.punch.openTimeCard': 'Abrir la tarjeta de tiempo',
  'app.time.punch.unknown':
    'Por ahora no puede registrar su entrada en esta empresa. Si está por empezar, podrá hacerlo desde su primer día.',
  'app.time.punch.addNote': 'Agregar una nota',
  'app.time.punch.note': 'Nota para su próximo registro',
  'app.time.punch.noteTooLong': 'Use como máximo {0} caracteres. Tiene {1}.',
  'app.time.punch.questions': 'Antes de continuar',
  'app.time.punch.answerMissing': 'Responda a esta pregunta.',
  'app.time.punch.notSaved': 'Su registro no se guardó. Inténtelo de nuevo.',
  'app.time.punch.tooLate':
    'Tardó demasiado. Su registro no se guardó. Inténtelo de nuevo. Si después la hora no es correcta, pida a su gerente que la corrija.',
  'app.time.punch.unknownYet': 'Aún no sabemos si su registro se guardó. Espere un momento.',
  'app.time.punch.uncertain':
    'No sabemos con seguridad si su registro se guardó. Compruébelo antes de registrar otra vez.',
  'app.time.punch.notAsked':
    'Su registro no se guardó: primero hay una pregunta que responder. Vuelva al reloj y registre otra vez su entrada o salida.',
  'app.time.punch.refused': 'El reloj de su empresa no aceptó este registro.',
  'app.time.punch.missing.one':
    'Falta un registro del {0}. Agréguelo para que cuenten todas sus horas.',
  'app.time.punch.missing.several':
    'Faltan registros de {0} días. Agréguelos para que cuenten todas sus horas.',
  'app.time.punch.missing.open': 'Agregar registros',
  'app.time.employee.punchwidget.successfulpunch.eedash': 'Su registro está guardado.',
  'app.time.employee.punchwidget.successfulpunch.eestage': 'Su registro está guardado.',
  'app.time.workDetails.title': '¿Dónde está trabajando?',
  'app.time.workDetails.usual': 'Predeterminado',
  'app.time.workDetails.change': 'Cambiar',
  'app.time.workDetails.failed':
    'No se pudieron cargar los departamentos. Puede registrar sus horas de todos modos.',
};
