import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.many.step.people': 'Agregar personas',
  'vandrel.app.time.many.step.details': 'Agregar detalles',
  'vandrel.app.time.many.step.review': 'Revisar',
  'vandrel.app.time.many.finish': 'Finalizar',
  'vandrel.app.time.many.ready': 'Listo',
  'vandrel.app.time.many.none': 'No tiene permiso para hacer cambios masivos aquí.',
  'vandrel.app.time.many.failed': 'No podemos abrir esto ahora. Inténtelo de nuevo.',

  'vandrel.app.time.many.people.list': 'Empleados',
  'vandrel.app.time.many.people.skip': 'Saltar la lista',
  'vandrel.app.time.many.people.name': 'Nombre',
  'vandrel.app.time.many.people.number': 'ID de empleado',
  'vandrel.app.time.many.people.empty': 'No hay empleados que se puedan cambiar así.',
  'vandrel.app.time.many.people.droppedOut': 'Estos empleados ya no están seleccionados: {0}',
  'vandrel.app.time.many.people.none': 'Elija al menos a un empleado.',
  'vandrel.app.time.many.people.failed':
    'No se pudo actualizar la lista de empleados. Actualícela antes de continuar.',

  'vandrel.app.time.many.people': 'Empleados',
  'vandrel.app.time.many.others': 'Mostrar {0} más',
  'vandrel.app.time.many.closed': 'Tarjetas de tiempo cerradas o bloqueadas para entonces: {0}',
  'vandrel.app.time.many.closed.text': 'Para estos empleados no cambiará nada:',
  'vandrel.app.time.many.nobodyLeft':
    'No quedan empleados que cambiar. Vuelva atrás y elija a otros empleados u otro día.',

  'vandrel.app.time.many.lost':
    'No sabemos con seguridad si sus cambios se guardaron. Elija “Finalizar” otra vez cuando tenga conexión: nada cambiará dos veces.',
  'vandrel.app.time.many.unsure':
    'No sabemos con seguridad si sus cambios se guardaron. Primero revise a uno de estos empleados: si elige “Finalizar” otra vez, los cambios podrían hacerse dos veces.',
  'vandrel.app.time.many.inDoubt':
    'No sabemos con seguridad si sus últimos cambios se guardaron. Revise a uno de estos empleados antes de hacerlos otra vez: {0}',
  'vandrel.app.time.many.done': '{0} Empleados: {1}.',
  'vandrel.app.time.many.nobody': 'No se cambió nada.',
  'vandrel.app.time.many.earlier':
    'Su intento anterior sí se guardó, con estos resultados. Lo que usted cambió desde entonces no está incluido.',
  'vandrel.app.time.many.changed': 'Cambiados ({0})',
  'vandrel.app.time.many.refused': 'No cambiados ({0})',
  'vandrel.app.time.many.refused.noReason': 'No se indicó ningún motivo.',
  'vandrel.app.time.many.off': 'Ya tiene libre en esas fechas, o lo ha pedido.',
  'vandrel.app.time.many.leftOut':
    'Omitidos porque sus tarjetas de tiempo están cerradas o bloqueadas ({0})',
  'vandrel.app.time.many.tryAgain': 'Intentar de nuevo con estos ({0})',
};
