import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.employee.mileageCalculator.title': 'Viaje de trabajo',
  'app.time.employee.mileageCalculator.failed': 'Ahora no podemos mostrar su viaje',
  'app.time.employee.mileageCalculator.start.text':
    'Inicie el viaje en el punto de salida. Mediremos las millas de parada en parada y usted las envía al final.',
  'app.time.employee.mileageCalculator.start.trip': 'Iniciar viaje',
  'app.time.employee.mileageCalculator.startNew.text': 'Su último viaje está enviado: {0} millas.',
  'app.time.employee.mileageCalculator.startNew.trip': 'Iniciar otro viaje',
  'app.time.employee.mileageCalculator.underWay': 'Viaje en curso',
  'app.time.employee.mileageCalculator.last': 'Última ubicación',
  'app.time.employee.mileageCalculator.here': 'Está cerca de',
  'app.time.employee.mileageCalculator.stops': 'Paradas',
  'app.time.employee.mileageCalculator.miles': 'Millas hasta ahora',
  'app.time.employee.mileageCalculator.add-stop': 'Agregar parada',
  'app.time.employee.mileageCalculator.end-trip': 'Terminar viaje',
  'app.time.employee.mileageCalculator.add-stop.trip-controls.trip-details': 'Detalles del viaje',
  'app.time.employee.mileageCalculator.add-stop.trip-controls.cancel-trip': 'Cancelar viaje',
  'app.time.employee.mileageCalculator.full':
    'Llegó al límite de {0} paradas. Termine el viaje en la próxima.',
  'app.time.employee.mileageCalculator.inaccurate':
    'Su dispositivo no sabe bien dónde está. Espere un momento o salga al aire libre.',
  'app.time.employee.mileageCalculator.ended': 'Su viaje está listo para enviar: {0} millas.',
  'app.time.employee.mileageCalculator.review': 'Revisar y enviar',
  'app.time.employee.mileageCalculator.locationOff.title': 'La ubicación está desactivada',
  'app.time.employee.mileageCalculator.locationOff.text':
    'Permita que el portal use su ubicación e inténtelo de nuevo.',
  'app.time.employee.mileageCalculator.notLocated':
    'Su dispositivo no encontró su ubicación. Inténtelo de nuevo al aire libre.',
  'app.time.employee.mileageCalculator.notSaved': 'No funcionó. Inténtelo de nuevo.',
  'app.time.employee.mileageCalculator.refused':
    'El servicio de tiempo de su empresa no lo aceptó.',
  'app.time.employee.mileageCalculator.held.title': 'Este lugar aún no está guardado',
  'app.time.employee.mileageCalculator.held.text':
    'Anotamos su ubicación y la guardaremos cuando tenga conexión.',
  'app.time.employee.mileageCalculator.held.save': 'Guardar ahora',
  'app.time.employee.mileageCalculator.held.drop': 'Descartar',
  'app.time.employee.mileageCalculator.held.gone':
    'No se guardó una parada porque su viaje ya no existe.',
  'app.time.employee.mileageCalculator.start-trip-toast': 'Su viaje ha comenzado.',
  'app.time.employee.mileageCalculator.add-stop-toast': 'Su parada está agregada.',
  'app.time.employee.mileageCalculator.cancel-trip-toast': 'Su viaje está cancelado.',
  'app.time.employee.mileageCalculator.cancel-trip-warning-prompt-header': '¿Cancelar este viaje?',
  'app.time.employee.mileageCalculator.cancel-trip-warning-prompt-message':
    'Se eliminarán el viaje y todas sus paradas.',
  'app.time.employee.mileageCalculator.cancel-trip-warning-prompt-stay': 'Conservar viaje',
  'app.time.employee.mileageCalculator.cancel-trip-warning-prompt-leave': 'Cancelar viaje',

  'app.time.employee.dialogs.locationAccuracyPrompt.title': '¿Es este el lugar correcto?',
  'app.time.employee.dialogs.locationAccuracyPrompt.description':
    'La precisión del GPS es baja. Puede corregirlo más tarde en los detalles del viaje.',
  'app.time.employee.dialogs.locationAccuracyPrompt.gps-location-header':
    'Parece que está cerca de',
  'app.time.employee.dialogs.locationAccuracyPrompt.button.no': 'No',
  'app.time.employee.dialogs.locationAccuracyPrompt.button.yes': 'Sí',

  'app.time.employee.drawers.MileageCalculator.summary.title': 'Resumen del viaje',
  'app.time.employee.drawers.MileageCalculator.summary.back': 'Más tarde',
  'app.time.employee.drawers.MileageCalculator.summary.submit': 'Enviar',
  'app.time.employee.drawers.MileageCalculator.summary.submitted':
    'Su viaje está enviado. Aparece en su tarjeta de tiempo.',
  'app.time.employee.drawers.MileageCalculator.summary.gone':
    'Este viaje se envió o se canceló en otro dispositivo.',
  'app.time.employee.drawers.MileageCalculator.summary.back-warning-prompt-header':
    '¿Dejarlo para más tarde?',
  'app.time.employee.drawers.MileageCalculator.summary.back-warning-prompt-message':
    'Conservaremos su viaje y sus paradas. Se perderán los cambios que no haya guardado aquí.',
  'app.time.employee.drawers.MileageCalculator.summary.back-warning-prompt-stay': 'Quedarse',
  'app.time.employee.drawers.MileageCalculator.summary.back-warning-prompt-leave': 'Salir',
  'app.time.employee.drawers.MileageCalculator.miles': '{0} millas',
  'app.time.employee.drawers.MileageCalculator.route': 'Ruta',
  'app.time.employee.drawers.MileageCalculator.edit': 'Corregir',
  'app.time.employee.drawers.MileageCalculator.stop.first': 'Inicio',
  'app.time.employee.drawers.MileageCalculator.stop.between': 'Parada {0}',
  'app.time.employee.drawers.MileageCalculator.stop.last': 'Final',
  'app.time.employee.drawers.MileageCalculator.details.title': 'Detalles del viaje',
  'app.time.employee.drawers.MileageCalculator.details.saved':
    'Los detalles de su viaje están guardados.',
  'app.time.employee.drawers.MileageCalculator.type': 'Se paga como',
  'app.time.employee.drawers.MileageCalculator.typeMissing': 'Elija cómo se paga el viaje.',
  'app.time.employee.drawers.MileageCalculator.note.label': 'Nota',
  'app.time.employee.drawers.MileageCalculator.note.place-holder': '¿Para qué fue el viaje?',
  'app.time.employee.drawers.MileageCalculator.routeEdit.title': 'Corregir ruta',
  'app.time.employee.drawers.MileageCalculator.routeEdit.text':
    'Corrija las direcciones equivocadas. Recalcularemos las millas.',
  'app.time.employee.drawers.MileageCalculator.routeEdit.address.placeholder': 'Calle y ciudad',
  'app.time.employee.drawers.MileageCalculator.routeEdit.address.missing': 'Ingrese una dirección.',
  'app.time.employee.drawers.MileageCalculator.routeEdit.address.suggested':
    'Direcciones sugeridas',
  'app.time.employee.drawers.MileageCalculator.routeEdit.address.unknown':
    'No encontramos “{0}” en el mapa. Elija una de las direcciones sugeridas.',
  'app.time.employee.drawers.MileageCalculator.routeEdit.remove': 'Quitar {0}',
  'app.time.employee.drawers.MileageCalculator.routeEdit.save.toast': 'Su ruta está guardada.',
};
