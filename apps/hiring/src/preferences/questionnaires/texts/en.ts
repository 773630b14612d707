export const en = {
  questionnaires: 'Questionnaires',
  'questionnaires.text': 'What applicants are asked when they apply for a job.',
  'questionnaires.hint':
    'Choose one of these for each job. Applicants answer it when they apply, and you read the answers in their profile.',
  'questionnaires.none': 'No questionnaires yet',
  'questionnaires.noneText': 'Add the questions you want every applicant to answer.',

  questionnaire: 'Questionnaire',
  'questionnaire.add': 'Add questionnaire',
  'questionnaire.edit': 'Edit questionnaire',
  'questionnaire.options': 'Options',
  'questionnaire.optionsFor': 'Options for {0}',
  'questionnaire.saved': 'The questionnaire is saved.',
  'questionnaire.unsaved': 'Your unsaved changes to this questionnaire will be lost.',
  'questionnaire.delete': 'Delete this questionnaire?',
  'questionnaire.deleteText':
    '“{0}” will be deleted with its questions. Jobs that use it will no longer ask them. You’ll keep the answers you already have.',
  'questionnaire.deleted': '“{0}” is deleted.',

  'questionnaire.title': 'Title',
  'questionnaire.titleText': 'Only colleagues see it.',
  'questionnaire.titleMissing': 'Give the questionnaire a title.',
  'questionnaire.questions': 'Questions',
  'questionnaire.question': 'Question {0}',
  'questionnaire.questionMissing': 'Write the question.',
  'questionnaire.question.add': 'Add question',
  'questionnaire.question.remove': 'Delete {0}',
  'questionnaire.type': 'Answer',
  'questionnaire.type.TEXT': 'In their own words',
  'questionnaire.type.YES_NO': 'Yes or no',
  'questionnaire.type.CHOICE': 'One of several',
  'questionnaire.choices': 'Answers to choose from, one on each line',
  'questionnaire.choicesMissing': 'Write at least two different answers, one on each line.',
  'questionnaire.required': 'Required',
};

export type Key = keyof typeof en;
