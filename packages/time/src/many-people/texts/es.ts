import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.many.step.people': 'Agregar personas',
  'vandrel.app.time.many.step.details': 'Agregar detalles',
  'vandrel.app.time.many.step.review': 'Revisar',
  'vandrel.app.time.many.finish': 'Finalizar',
  'vandrel.app.time.many.ready': 'Listo',
  'vandrel.app.time.many.none': 'Aquí no hay nada que usted pueda cambiar para muchas personas.',
  'vandrel.app.time.many.failed': 'No podemos abrir esto ahora. Inténtelo de nuevo.',

  'vandrel.app.time.many.people.list': 'Personas',
  'vandrel.app.time.many.people.skip': 'Saltar la lista',
  'vandrel.app.time.many.people.name': 'Nombre',
  'vandrel.app.time.many.people.number': 'Número de empleado',
  'vandrel.app.time.many.people.empty': 'No hay nadie para quien se pueda hacer.',
  'vandrel.app.time.many.people.none': 'Elija al menos a una persona.',
  'vandrel.app.time.many.people.failed': 'No se pudo actualizar la lista de personas. Primero inténtelo de nuevo.',

  'vandrel.app.time.many.people': 'Personas',
  'vandrel.app.time.many.others': 'Mostrar {0} más',
  'vandrel.app.time.many.closed': 'Tarjetas de tiempo cerradas o bloqueadas para entonces: {0}',
  'vandrel.app.time.many.closed.text': 'Para estas personas no cambiará nada:',
  'vandrel.app.time.many.nobodyLeft': 'No queda nadie para quien se pueda hacer. Vuelva atrás y elija a otras personas u otro día.',

  'vandrel.app.time.many.lost':
    'No podemos saber si esto llegó. Presione “Finalizar” otra vez cuando tenga conexión: nadie cambiará dos veces.',
  'vandrel.app.time.many.unsure':
    'No podemos saber si esto llegó. Primero revise a una de estas personas: si presiona “Finalizar” otra vez, podría hacerse dos veces.',
  'vandrel.app.time.many.done': '{0} Personas: {1}.',
  'vandrel.app.time.many.nobody': 'No se cambió nada para nadie.',
  'vandrel.app.time.many.earlier':
    'Un intento anterior sí había llegado, y esto es lo que hizo. Lo que usted cambió desde entonces no está incluido.',
  'vandrel.app.time.many.changed': 'Hecho para ({0})',
  'vandrel.app.time.many.refused': 'No se hizo para ({0})',
  'vandrel.app.time.many.refused.noReason': 'No se indicó ningún motivo.',
  'vandrel.app.time.many.leftOut': 'Omitidas, porque sus tarjetas de tiempo están cerradas o bloqueadas ({0})',
  'vandrel.app.time.many.tryAgain': 'Intentar de nuevo para estas ({0})',
};
