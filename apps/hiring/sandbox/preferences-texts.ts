/** The messages of the hiring service about preferences, in English and Spanish. */
export const preferencesTexts = {
  HIRE500: ['This is longer than {0} characters.', 'Esto tiene más de {0} caracteres.'],
  HIRE501: ['Give the hiring process a name.', 'Ponga un nombre al proceso de contratación.'],
  HIRE502: ['Each stage needs a name of its own.', 'Cada etapa necesita un nombre propio.'],
  HIRE503: [
    'A hiring process starts with a stage for new applicants and ends with one for hired candidates and one for all others.',
    'Un proceso de contratación empieza con una etapa para los nuevos candidatos y termina con una para los contratados y otra para los demás.',
  ],
  HIRE504: [
    'Choose current colleagues to ask for feedback in “{0}”.',
    'Elija a compañeros actuales para pedirles su opinión en “{0}”.',
  ],
  HIRE505: [
    'There are candidates in “{0}”, so it can’t be deleted. Move them to another stage first.',
    'Hay candidatos en “{0}”, así que no se puede eliminar. Páselos primero a otra etapa.',
  ],
  HIRE511: ['Give the questionnaire a title.', 'Ponga un título al cuestionario.'],
  HIRE512: [
    'Add at least one question, and don’t leave any empty.',
    'Escriba al menos una pregunta y no deje ninguna vacía.',
  ],
  HIRE513: [
    'Add at least two different answers for “{0}”.',
    'Agregue al menos dos respuestas distintas para “{0}”.',
  ],
  HIRE521: ['Enter the company’s name.', 'Escriba el nombre de la empresa.'],
  HIRE522: [
    'Use 3 to 60 lowercase letters (a to z), digits and single hyphens between them.',
    'Use de 3 a 60 letras minúsculas (de la a a la z), números y guiones sueltos entre ellos.',
  ],
  HIRE523: [
    'Another company uses this address. Choose a different one.',
    'Otra empresa ya tiene esta dirección. Elija otra.',
  ],
  HIRE524: ['Write the color like #0a7d5b.', 'Escriba el color como #0a7d5b.'],
  HIRE525: ['Choose a PNG or JPEG image.', 'Elija una imagen, en PNG o JPEG.'],
  HIRE526: ['The image is larger than {0} MB.', 'La imagen ocupa más de {0} MB.'],
  HIRE531: ['Write the offer letter.', 'Escriba la carta de oferta.'],
  HIRE532: ['Choose a first day in the future.', 'Elija un primer día en el futuro.'],
  HIRE533: ['Choose a day in the future.', 'Elija un día en el futuro.'],
} as const;
