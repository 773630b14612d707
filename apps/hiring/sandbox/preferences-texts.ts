/** What the hiring service says about how a company hires, in English and Spanish. */
export const preferencesTexts = {
  HIRE500: ['This is longer than {0} characters.', 'Esto tiene más de {0} caracteres.'],
  HIRE501: ['Give the hiring process a name.', 'Ponga un nombre al proceso de contratación.'],
  HIRE502: ['Each stage needs a name of its own.', 'Cada etapa necesita un nombre propio.'],
  HIRE503: [
    'A hiring process begins with a stage for new applicants, and ends with one for who is hired and one for who isn’t.',
    'Un proceso de contratación empieza con una etapa para quienes se postulan y termina con una para quien es contratado y otra para quien no.',
  ],
  HIRE504: [
    'Choose who is asked for feedback in “{0}”: colleagues who work here.',
    'Elija a quién se pide su opinión en “{0}”: colegas que trabajen aquí.',
  ],
  HIRE505: [
    'Candidates stand in “{0}”, so it can’t be removed. Move them to another stage first.',
    'Hay candidatos en “{0}”, así que no se puede quitar. Páselos primero a otra etapa.',
  ],
  HIRE506: [
    'The company has no other hiring process, so this one can’t be deleted.',
    'La empresa no tiene otro proceso de contratación, así que este no se puede eliminar.',
  ],
  HIRE511: ['Give the questionnaire a title.', 'Ponga un título al cuestionario.'],
  HIRE512: ['Write at least one question, and leave none empty.', 'Escriba al menos una pregunta y no deje ninguna vacía.'],
  HIRE513: ['Give at least two different answers to choose from for “{0}”.', 'Dé al menos dos respuestas distintas para elegir en “{0}”.'],
  HIRE521: ['Enter the company’s name.', 'Escriba el nombre de la empresa.'],
  HIRE522: [
    'Use 3 to 60 small letters from a to z, digits, and single hyphens between them.',
    'Use de 3 a 60 letras minúsculas de la a a la z, cifras y guiones sueltos entre ellas.',
  ],
  HIRE523: ['Another company has this address. Choose another one.', 'Otra empresa ya tiene esta dirección. Elija otra.'],
  HIRE524: ['Write the color like #0a7d5b.', 'Escriba el color como #0a7d5b.'],
  HIRE525: ['Choose a picture, as PNG or JPEG.', 'Elija una imagen, en PNG o JPEG.'],
  HIRE526: ['The picture is larger than {0} MB.', 'La imagen ocupa más de {0} MB.'],
  HIRE531: ['Write what you offer.', 'Escriba qué ofrece.'],
  HIRE532: ['Choose a first day that is still to come.', 'Elija un primer día que esté por llegar.'],
  HIRE533: ['Choose a day that is still to come.', 'Elija un día que esté por llegar.'],
  HIRE534: ['This offer has been answered already.', 'Esta oferta ya fue respondida.'],
  HIRE535: [
    'An earlier offer still waits for an answer. Withdraw it before you send another one.',
    'Una oferta anterior aún espera respuesta. Retírela antes de enviar otra.',
  ],
  HIRE536: ['This candidate has accepted an offer already.', 'Esta persona ya aceptó una oferta.'],
} as const;
