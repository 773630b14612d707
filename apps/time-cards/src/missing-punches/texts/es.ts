import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.missingPunches.title': 'Registros faltantes',
  'vandrel.app.time.missingPunches.none': 'No hay registros faltantes',
  'vandrel.app.time.missingPunches.everybody': 'Todos los empleados',
  'vandrel.app.time.missingPunches.pending':
    'Su gerente todavía tiene que revisar lo que usted envió.',
  'vandrel.app.time.missingPunches.added': 'Registro faltante agregado.',
  'vandrel.app.time.missingPunches.overtaken':
    'Este día ya está completo. Revise sus horas en la tarjeta de tiempo.',
  'vandrel.app.time.missingPunches.nothing':
    'No podemos saber qué falta aquí. Agréguelo en la tarjeta de tiempo.',
  'vandrel.app.time.missingPunches.locked':
    'Este día está bloqueado. Si su nómina ya se procesó, estas horas deben pagarse en la siguiente.',
  'vandrel.app.time.missingPunches.noteMissing': 'Diga qué pasó, sin < ni >.',
  'vandrel.app.time.missingPunches.editCard': 'Editar la tarjeta de tiempo',
  'vandrel.app.time.missingPunches.details': 'Detalles del turno',
  'vandrel.app.time.missingPunches.start': 'Inicio',
  'vandrel.app.time.missingPunches.end': 'Fin',
  'vandrel.app.time.missingPunches.missing': 'Falta',
};
