import type { Key } from './en';

export const es: Record<Key, string> = {
  questionnaires: 'Cuestionarios',
  'questionnaires.text': 'Lo que se pregunta a los candidatos cuando se postulan a un empleo.',
  'questionnaires.hint':
    'Elija uno de estos para cada empleo. Los candidatos lo responden al postularse y usted lee las respuestas en su perfil.',
  'questionnaires.none': 'Aún no hay cuestionarios',
  'questionnaires.noneText': 'Agregue las preguntas que todos los candidatos deben responder.',

  questionnaire: 'Cuestionario',
  'questionnaire.add': 'Agregar cuestionario',
  'questionnaire.edit': 'Editar cuestionario',
  'questionnaire.options': 'Opciones',
  'questionnaire.optionsFor': 'Opciones para {0}',
  'questionnaire.saved': 'El cuestionario se guardó.',
  'questionnaire.unsaved': 'Se perderán los cambios de este cuestionario que no ha guardado.',
  'questionnaire.delete': '¿Eliminar este cuestionario?',
  'questionnaire.deleteText':
    '“{0}” se eliminará con sus preguntas, y los empleos que lo usan ya no las harán. Conservará las respuestas que ya tiene.',
  'questionnaire.deleted': '“{0}” se eliminó.',

  'questionnaire.title': 'Título',
  'questionnaire.titleText': 'Solo lo ven sus compañeros.',
  'questionnaire.titleMissing': 'Ponga un título al cuestionario.',
  'questionnaire.questions': 'Preguntas',
  'questionnaire.question': 'Pregunta {0}',
  'questionnaire.questionMissing': 'Escriba la pregunta.',
  'questionnaire.question.add': 'Agregar pregunta',
  'questionnaire.question.remove': 'Eliminar {0}',
  'questionnaire.type': 'Respuesta',
  'questionnaire.type.TEXT': 'Con sus propias palabras',
  'questionnaire.type.YES_NO': 'Sí o no',
  'questionnaire.type.CHOICE': 'Una entre varias',
  'questionnaire.choices': 'Respuestas para elegir, una en cada línea',
  'questionnaire.choicesMissing': 'Escriba al menos dos respuestas distintas, una en cada línea.',
  'questionnaire.required': 'Obligatoria',
};
