import type { Key } from './en';

export const es: Readonly<Record<Key, string>> = {
  'vandrel.app.time.shared.components.taaNotesModal.title': 'Notas',
  'vandrel.app.time.shared.components.taaNotesModal.manager.label': 'Gerente',
  'vandrel.app.time.shared.components.taaNotesModal.unanswered': 'Sin respuesta',
};
