import type { en } from './en';

export const es: Record<keyof typeof en, string> = {
  'vandrel.app.company.addressDetails.breadcrumb.text': 'Direcciones de la empresa',
  'vandrel.app.company.directives.missingDirective.replacementText': 'Falta',
  'vandrel.app.company.locations.locationsDetails.employees': 'Empleados',

  'company.places.title': 'Direcciones',
  'company.places.import': 'Importar direcciones',
  'company.places.none': 'Todavía no hay direcciones',
  'company.places.noneText':
    'Agregue las direcciones donde trabaja su personal o impórtelas desde un archivo.',

  'company.place.add': 'Agregar una dirección',
  'company.place.name': 'Nombre',
  'company.place.nameMissing': 'Escriba un nombre.',
  'company.place.address': 'Dirección',
  'company.place.phone': 'Teléfono',
  'company.place.phoneWrong': 'Escriba un número de teléfono de diez dígitos.',
  'company.place.saved': 'La dirección se guardó.',
  'company.place.deleteHeader': '¿Eliminar esta dirección?',
  'company.place.deleteText': 'Ya no podrá asignar a nadie a “{0}”.',
  'company.place.deleted': 'La dirección se eliminó.',
  'company.place.inUse':
    'Todavía hay personas que trabajan aquí. Primero elija otra ubicación para ellas.',
  'company.place.gone': 'Otra persona ya eliminó esta dirección.',
  'company.place.oneWorker': 'Aquí trabaja 1 persona.',
  'company.place.workers': 'Aquí trabajan {0} personas.',
  'company.place.allWorkers': 'Mostrar todas',
  'company.place.newWorkers': 'Cuando guarde, también trabajarán aquí:',
  'company.place.chooseWorkers': 'Elegir quién trabaja aquí',
  'company.place.chooseWorkersText': 'Dejarán la dirección donde trabajan ahora.',
  'company.place.takeWorkers': 'Elegir personas',
  'company.place.nobodyElse': 'No queda nadie por elegir',
  'company.place.nobodyElseText': 'Todos ya trabajan aquí.',
  'company.place.workersNotMoved':
    'La dirección se guardó, pero quizás no la lista de quienes trabajan allí. Guarde otra vez.',

  'company.place.corrected': '¿Qué dirección es la correcta?',
  'company.place.suggested': 'Sugerida',
  'company.place.typed': 'Como la escribió',
  'company.place.changeAddress': 'Editar la dirección',
  'company.place.checkAddress':
    'Todavía no se guardó nada. Revise la dirección y guárdela otra vez.',
  'company.place.unverified': 'No podemos verificar esta dirección',
  'company.place.unverifiedText': 'Si sabe que es correcta, puede usarla de todos modos.',
  'company.place.keepAddress': 'Usarla como está',

  'company.positions.title': 'Puestos',
  'company.positions.none': 'Todavía no hay puestos',
  'company.positions.noneText': 'Los puestos aparecen aquí cuando agregue personas.',
  'company.position.number': 'Número',
  'company.position.nobody': 'Nadie tiene este puesto',
  'company.position.nobodyText': 'Asígnelo en la ficha de una persona.',
};
