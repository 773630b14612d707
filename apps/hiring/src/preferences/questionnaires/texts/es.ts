import type { Key } from './en';

export const es: Record<Key, string> = {
  questionnaires: 'Cuestionarios',
  'questionnaires.text': 'Qué se pregunta a quienes se postulan a un empleo.',
  'questionnaires.hint':
    'Elija uno de estos para cada empleo. Los candidatos lo responden al postularse y usted lee las respuestas en su perfil.',
  'questionnaires.none': 'Aún no hay cuestionarios',
  'questionnaires.noneText': 'Escriba lo que quiere saber de todos los que se postulan.',

  questionnaire: 'Cuestionario',
  'questionnaire.add': 'Agregar un cuestionario',
  'questionnaire.edit': 'Editar el cuestionario',
  'questionnaire.options': 'Opciones',
  'questionnaire.optionsFor': 'Opciones para {0}',
  'questionnaire.saved': 'El cuestionario se guardó.',
  'questionnaire.gone': 'Alguien eliminó este cuestionario. Agregue uno nuevo si aún lo necesita.',
  'questionnaire.unsaved': 'Se perderá lo que ha escrito en este cuestionario desde que se guardó por última vez.',
  'questionnaire.delete': '¿Eliminar este cuestionario?',
  'questionnaire.deleteText':
    '“{0}” se elimina con sus preguntas, y los empleos que lo usan ya no preguntan nada. Las respuestas que tiene se conservan.',
  'questionnaire.deleted': '“{0}” se eliminó.',

  'questionnaire.title': 'Título',
  'questionnaire.titleText': 'Solo lo ven sus colegas.',
  'questionnaire.titleMissing': 'Ponga un título al cuestionario.',
  'questionnaire.questions': 'Preguntas',
  'questionnaire.question': 'Pregunta {0}',
  'questionnaire.questionMissing': 'Escriba la pregunta.',
  'questionnaire.question.add': 'Agregar una pregunta',
  'questionnaire.question.remove': 'Eliminar {0}',
  'questionnaire.type': 'Respuesta',
  'questionnaire.type.TEXT': 'Con sus propias palabras',
  'questionnaire.type.YES_NO': 'Sí o no',
  'questionnaire.type.CHOICE': 'Una entre varias',
  'questionnaire.choices': 'Respuestas para elegir, una en cada línea',
  'questionnaire.choicesMissing': 'Escriba al menos dos respuestas distintas, una en cada línea.',
  'questionnaire.required': 'Hay que responderla',
};
