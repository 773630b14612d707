import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.coverage.acceptance': 'Aceptar o rechazar',
  'setup.coverage.coverage': 'Cobertura',
  'setup.coverage.submit': 'Enviar',
  'setup.coverage.acceptOrDecline': 'Acepte o rechace la cobertura',
  'setup.coverage.question': '¿Quiere esta cobertura?',
  'setup.coverage.yes': 'Sí',
  'setup.coverage.no': 'No',
  'setup.coverage.for': 'Cobertura para {0}',
  'setup.coverage.from': 'Fecha de comienzo de la cobertura',
  'setup.coverage.declined': 'Cobertura rechazada',
  'setup.coverage.declined.text': 'Rechazó: {0}',
  'setup.coverage.accepting': 'Cobertura para {0} desde el {1}',
  'setup.coverage.done': 'Gracias',
  'setup.coverage.done.accepted': 'Estamos preparando su cobertura.',
  'setup.coverage.done.declined': 'No prepararemos esta cobertura.',
};
