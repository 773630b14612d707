import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.bank.bank': 'Banco',
  'setup.bank.routingNumber': 'Número de ruta',
  'setup.bank.routingNumberWrong':
    'Escriba las nueve cifras. En un cheque están abajo a la izquierda.',
  'setup.bank.accountNumber': 'Número de cuenta',
  'setup.bank.accountNumberWrong':
    'Escriba el número de su cuenta de cheques: de 4 a 17 cifras, no el número de ruta.',
  'setup.bank.endsIn': 'termina en {0}',
  'setup.bank.nextCheckNumber': 'Número del próximo cheque',
  'setup.bank.nextCheckNumberWrong': 'Escriba el número de su próximo cheque sin usar.',
  'setup.bank.isInternational': '¿El dinero de esta cuenta viene de otro país?',
  'setup.bank.isInternationalMissing': 'Elija sí o no.',
  'setup.bank.saved': 'La cuenta bancaria está guardada.',
  'setup.bank.other':
    'Ya había una cuenta bancaria guardada, quizá por usted en otra ventana. La que escribió aquí no se guardó.',
  'setup.final.bank':
    'Revise los dos números antes de continuar. Después no podrá cambiar esta cuenta aquí.',
};
