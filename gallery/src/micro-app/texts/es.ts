/*
 * Holds the Spanish texts of the emergency contact form. Its `Key` type comes from `./en`, so a
 * key added there must also get a text here before this compiles. `{{name}}` is a placeholder and
 * must stay untranslated.
 */
import type { Key } from './en';

export const es: Record<Key, string> = {
  title: 'Contacto de emergencia',
  description: 'A quién llamamos cuando ocurre algo en el trabajo.',
  name: 'Nombre',
  relation: 'Relación',
  partner: 'Pareja',
  parent: 'Padre o madre',
  friend: 'Amigo o amiga',
  phone: 'Teléfono móvil',
  phoneDigits: 'Ingrese un número de teléfono de 10 dígitos.',
  edit: 'Editar',
  save: 'Guardar',
  cancel: 'Cancelar',
  test: 'Enviar un mensaje de prueba',
  sent: 'El mensaje de prueba se envió a {{name}}.',
  notSent: 'No se pudo enviar el mensaje de prueba. Inténtelo de nuevo.',
};
