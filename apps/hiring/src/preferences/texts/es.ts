import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.candidatemanagement.drawers.preferences.header.title':
    'Preferencias de contratación',

  'process.templates': 'Procesos de contratación',
  'process.templates.text':
    'Las etapas por las que pasan los candidatos, y las acciones automáticas de cada una.',
  'process.templates.hint':
    'Cada empleo nuevo copia las etapas de uno de estos procesos. Los cambios que haga aquí no afectan a los empleos que ya existen.',
  'process.templates.none': 'Todavía no hay procesos de contratación',
  'process.templates.noneText': 'Los empleos nuevos empiezan con el primero que agregue.',
  'process.default': 'Para empleos nuevos.',
  'process.options': 'Opciones',
  'process.optionsFor': 'Opciones de {0}',

  'process.add': 'Agregar proceso de contratación',
  'process.edit': 'Editar proceso de contratación',
  'process.saved': 'El proceso de contratación se guardó.',
  'process.gone':
    'Alguien eliminó este proceso de contratación. Agregue uno nuevo si todavía lo necesita.',
  'process.unsaved':
    'Se perderá lo que cambió en este proceso de contratación, en sus etapas y en sus acciones automáticas.',
  'process.deleted': '“{0}” se eliminó.',
  'process.delete.header': '¿Eliminar este proceso de contratación?',
  'process.delete.text':
    '“{0}” se eliminará con sus etapas y acciones automáticas, y los empleos nuevos no podrán usarlo. Los empleos que ya lo usan conservan sus etapas.',

  'process.ofJob': 'Proceso de contratación de este empleo',
  'process.ofJob.text':
    'Este empleo copió sus etapas de “{0}”. Los cambios que haga aquí no afectan a otros empleos.',
  'process.ofJob.ownText':
    'Este empleo tiene sus propias etapas. Los cambios que haga aquí no afectan a otros empleos.',

  'process.name': 'Nombre',
  'process.name.missing': 'Ponga un nombre al proceso de contratación.',
  'process.name.taken': 'Otro proceso de contratación se llama “{0}”. Elija otro nombre.',

  'process.stages': 'Etapas',
  'process.stages.text': 'Los candidatos empiezan en la primera etapa.',
  'process.ends': 'Etapas finales',
  'process.stage': 'Etapa {0}',
  'process.stage.add': 'Agregar etapa',
  'process.stage.missing': 'Ponga un nombre a la etapa.',
  'process.stage.repeated': 'Otra etapa tiene este nombre. Elija otro.',
  'process.stage.hired': 'Solo se llega aquí al contratar al candidato',
  'process.stage.remove': 'Eliminar {0}',
  'process.stage.remove.header': '¿Eliminar esta etapa?',
  'process.stage.remove.text': '“{0}” se quitará de este proceso de contratación.',
  'process.stage.remove.actions':
    '“{0}” y sus acciones automáticas se quitarán de este proceso de contratación.',

  'process.reset': 'Restablecer etapas',
  'process.reset.header': '¿Restablecer las etapas?',
  'process.reset.text':
    'Las etapas y las acciones automáticas volverán a ser como eran cuando abrió esto. Se perderán sus cambios.',

  'process.first.applied': 'Nuevo',
  'process.first.interview': 'Entrevista',
  'process.first.hired': 'Contratado',
  'process.first.declined': 'No seleccionado',

  'process.actions': 'Acciones automáticas',
  'process.actions.text':
    'Cuando un candidato llega a una etapa, el portal puede enviarle un mensaje o pedir la opinión de compañeros.',
  'process.actions.one': '1 acción automática',
  'process.actions.count': '{0} acciones automáticas',
  'process.actions.none': 'Todavía no hay acciones automáticas.',
  'process.actions.noneText':
    'Todavía no hay acciones automáticas. Agregue un mensaje a los candidatos o una solicitud de opinión.',
  'process.actions.choose': 'Elegir acciones',
  'process.actions.change': 'Cambiar acciones',
  'process.actions.add': 'Agregar acción',
  'process.actions.update': 'Actualizar',
  'process.actions.unsaved': 'Se perderá lo que cambió en estas acciones automáticas.',

  'process.action.SEND_MESSAGE': 'Mensaje al candidato',
  'process.action.REQUEST_FEEDBACK': 'Solicitud de opinión',
  'process.action.thanks':
    'Gracias por su interés en trabajar con nosotros. Pronto le escribiremos.',
  'process.action.reached': 'Cuando un candidato llega a “{0}”',
  'process.action.remove': 'Quitar: {0}',
  'process.action.stage': 'Cuando un candidato llega a',
  'process.action.stage.missing': 'Elija una etapa.',
  'process.action.choose': 'Elegir',
  'process.action.text': 'Mensaje',
  'process.action.text.missing': 'Escriba un mensaje.',
  'process.action.people': 'A quién se pregunta',
  'process.action.people.choose': 'Elegir compañeros',
  'process.action.people.left': 'Excompañero',
  'process.action.people.missing': 'Elija a quién se pregunta cuando un candidato llega a “{0}”.',
};
