import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.cards.layout.title': 'Columnas',
  'vandrel.app.time.cards.layout.current': 'Columnas: {0}',
  'vandrel.app.time.cards.layout.standard': 'Estándar',
  'vandrel.app.time.cards.layout.first': 'Predeterminado',
  'vandrel.app.time.cards.layout.inForce': 'en uso',
  'vandrel.app.time.cards.layout.makeFirst': 'Usar como predeterminado',
  'vandrel.app.time.cards.layout.manage': 'Administrar columnas',
  'vandrel.app.time.cards.layout.manageText':
    'Elija lo que quiere ver en la lista de tarjetas de tiempo.',
  'vandrel.app.time.cards.layout.more': 'Más para {0}',
  'vandrel.app.time.cards.layout.show': 'Mostrar estas columnas',
  'vandrel.app.time.cards.layout.view': 'Ver',
  'vandrel.app.time.cards.layout.change': 'Cambiar',
  'vandrel.app.time.cards.layout.copy': 'Copiar',
  'vandrel.app.time.cards.layout.delete': 'Eliminar',
  'vandrel.app.time.cards.layout.deleteHeader': '¿Eliminar este diseño de columnas?',
  'vandrel.app.time.cards.layout.deleteText':
    'Se eliminará “{0}”. Las tarjetas de tiempo no cambian.',
  'vandrel.app.time.cards.layout.new': 'Nuevo diseño de columnas',
  'vandrel.app.time.cards.layout.newCopy': 'Copiar diseño de columnas',
  'vandrel.app.time.cards.layout.copyOf': 'Copia de ',
  'vandrel.app.time.cards.layout.nameMissing': 'Ingrese un nombre.',
  'vandrel.app.time.cards.layout.taken':
    'Ya tiene un diseño de columnas con este nombre. Elija otro.',
  'vandrel.app.time.cards.layout.gone':
    'Este diseño de columnas ya no existe. Es posible que se haya eliminado en otra ventana.',
  'vandrel.app.time.cards.layout.columns': 'Orden de las columnas',
  'vandrel.app.time.cards.layout.columnsText':
    'El empleado siempre va primero. Arrastre las demás para ordenarlas.',
  'vandrel.app.time.cards.layout.columnsFixed': 'Columnas estándar',
  'vandrel.app.time.cards.layout.fixedText':
    'Todos las tienen y nadie puede cambiarlas. Cópielas para crear las suyas.',
  'vandrel.app.time.cards.layout.take': 'Quitar {0}',
  'vandrel.app.time.cards.layout.choose': 'Elegir columnas',
  'vandrel.app.time.cards.layout.empty': 'Elija al menos una columna.',
  'vandrel.app.time.cards.layout.type.1': 'Trabajo',
  'vandrel.app.time.cards.layout.type.2': 'Tiempo libre',
  'vandrel.app.time.cards.layout.type.3': 'Horas extra',
  'vandrel.app.time.cards.layout.type.4': 'Diferencial de turno',
  'vandrel.app.time.cards.layout.type.5': 'Ajuste de pago',
  'vandrel.app.time.cards.layout.type.6': 'Total',
  'vandrel.app.time.cards.layout.type.7': 'Aprobación',
  'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast':
    'Su nuevo diseño de columnas está guardado.',
  'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast.edit':
    'Su diseño de columnas está guardado.',
  'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast.default':
    'A partir de ahora, sus tarjetas de tiempo se abrirán con estas columnas.',
};
