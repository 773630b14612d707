import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.candidatemanagement.drawers.preferences.header.title': 'Preferencias de contratación',

  'process.templates': 'Procesos de contratación',
  'process.templates.text': 'Las etapas por las que pasan quienes se postulan, y lo que ocurre automáticamente en cada una.',
  'process.templates.hint':
    'Cada empleo copia las etapas de uno de estos procesos. Los empleos que ya existen conservan las suyas, cambie lo que cambie aquí.',
  'process.templates.none': 'Todavía no hay procesos de contratación',
  'process.templates.noneText': 'Los empleos nuevos empiezan con el primero que agregue.',
  'process.default': 'Para empleos nuevos.',
  'process.options': 'Opciones',
  'process.optionsFor': 'Opciones de {0}',

  'process.add': 'Agregar un proceso de contratación',
  'process.edit': 'Editar el proceso de contratación',
  'process.saved': 'El proceso de contratación está guardado.',
  'process.gone': 'Alguien eliminó este proceso de contratación. Agregue uno nuevo si todavía lo necesita.',
  'process.unsaved': 'Se perderá lo que cambió en este proceso de contratación, en sus etapas y en sus acciones automáticas.',
  'process.deleted': '“{0}” se eliminó.',
  'process.delete.header': '¿Eliminar este proceso de contratación?',
  'process.delete.text':
    '“{0}” desaparece con sus etapas y acciones automáticas, y ya no se podrá elegir para ningún empleo. Los empleos que lo tienen conservan sus etapas.',

  'process.ofJob': 'Proceso de contratación de este empleo',
  'process.ofJob.text': 'El empleo copió estas etapas de “{0}”. Lo que cambie aquí no cambia ningún otro empleo.',
  'process.ofJob.ownText': 'Estas etapas son propias del empleo. Lo que cambie aquí no cambia ningún otro empleo.',

  'process.name': 'Nombre',
  'process.name.missing': 'Ponga un nombre al proceso de contratación.',
  'process.name.taken': 'Otro proceso de contratación se llama “{0}”. Elija otro nombre.',

  'process.stages': 'Etapas',
  'process.stages.text': 'Quien se postula empieza en la primera.',
  'process.ends': 'Cómo termina',
  'process.stage': 'Etapa {0}',
  'process.stage.add': 'Agregar una etapa',
  'process.stage.missing': 'Ponga un nombre a la etapa.',
  'process.stage.repeated': 'Otra etapa tiene este nombre. Elija otro.',
  'process.stage.hired': 'Solo se llega aquí con una contratación',
  'process.stage.remove': 'Eliminar {0}',
  'process.stage.remove.header': '¿Eliminar esta etapa?',
  'process.stage.remove.text': '“{0}” desaparecerá de este proceso de contratación.',
  'process.stage.remove.actions': '“{0}” desaparecerá de este proceso de contratación, con sus acciones automáticas.',

  'process.reset': 'Restablecer etapas',
  'process.reset.header': '¿Restablecer las etapas?',
  'process.reset.text':
    'Las etapas y las acciones automáticas vuelven a ser como eran cuando abrió esto. Se perderá lo que cambió en ellas.',

  'process.first.applied': 'Nuevo',
  'process.first.interview': 'Entrevista',
  'process.first.hired': 'Contratado',
  'process.first.declined': 'No seleccionado',

  'process.actions': 'Acciones automáticas',
  'process.actions.text': 'Cuando alguien llega a una etapa, el portal puede escribirle o preguntar a colegas qué opinan.',
  'process.actions.one': '1 acción automática',
  'process.actions.count': '{0} acciones automáticas',
  'process.actions.none': 'Todavía no ocurre nada automáticamente.',
  'process.actions.noneText':
    'Todavía no ocurre nada automáticamente. Agregue un mensaje a quienes se postulan o una solicitud de opinión.',
  'process.actions.choose': 'Elegir acciones',
  'process.actions.change': 'Cambiar acciones',
  'process.actions.add': 'Agregar una acción',
  'process.actions.update': 'Actualizar',
  'process.actions.unsaved': 'Se perderá lo que cambió en estas acciones automáticas.',

  'process.action.SEND_MESSAGE': 'Mensaje a quien se postula',
  'process.action.REQUEST_FEEDBACK': 'Solicitud de opinión',
  'process.action.thanks': 'Gracias por su interés en trabajar con nosotros. Pronto le escribiremos.',
  'process.action.reached': 'Cuando alguien llega a “{0}”',
  'process.action.remove': 'Quitar: {0}',
  'process.action.stage': 'Cuando alguien llega a',
  'process.action.stage.missing': 'Elija una etapa.',
  'process.action.choose': 'Elegir',
  'process.action.text': 'Mensaje',
  'process.action.text.missing': 'Escriba lo que leerá quien se postula.',
  'process.action.people': 'A quién se pregunta',
  'process.action.people.choose': 'Elegir colegas',
  'process.action.people.left': 'Alguien que ya no está',
  'process.action.people.missing': 'Elija a quién se pregunta cuando alguien llega a “{0}”.',
};
