import type { en } from './en';

export const es: Record<keyof typeof en, string> = {
  'company.units.title': 'Organizaciones',
  'company.units.all': 'Todas las organizaciones',
  'company.units.search': 'Buscar organizaciones',
  'company.units.found': '{0} de {1}',
  'company.units.notFound': 'No hay coincidencias',
  'company.units.showAll': 'Mostrar todas',
  'company.units.notSetUp': 'Su empresa todavía no tiene niveles',
  'company.units.notSetUpText':
    'Díganos cómo se organiza, por ejemplo por tienda y departamento. Después podrá agregar organizaciones aquí.',
  'company.units.none': 'Todavía no hay organizaciones',
  'company.units.noneText':
    'Agregue las partes de su empresa, como los departamentos, y asígneles personas.',
  'company.units.people': '{0} personas',
  'company.units.people.one': '1 persona',

  'company.unit.title': 'Organización',
  'company.unit.views': 'Vistas de la organización',
  'company.unit.overview': 'Resumen',
  'company.unit.people': 'Personas',
  'company.unit.places': 'Ubicaciones',
  'company.unit.allPeople': 'Incluir las organizaciones de debajo',
  'company.unit.name': 'Nombre',
  'company.unit.nameMissing': 'Escriba un nombre.',
  'company.unit.number': 'Número',
  'company.unit.level': 'Nivel',
  'company.unit.parent': 'Pertenece a',
  'company.unit.rate': 'Tarifa de pago habitual',
  'company.unit.noRate': 'Ninguna',
  'company.unit.add': 'Agregar una organización',
  'company.unit.edit': 'Editar',
  'company.unit.editThis': 'Editar organización',
  'company.unit.saved': 'La organización está guardada.',
  'company.unit.placesNotSaved':
    'La organización está guardada, pero sus ubicaciones no. Guarde otra vez.',
  'company.unit.end': 'Cerrar organización',
  'company.unit.endHeader': '¿Cerrar esta organización?',
  'company.unit.endText': 'A partir de hoy no se podrá asignar a nadie a “{0}”.',
  'company.unit.endConfirm': 'Cerrar organización',
  'company.unit.hasPeople': 'Todavía tiene personas asignadas',
  'company.unit.hasPeopleText':
    'Abra la organización a la que pasan y asígnele a todas las personas de “{0}”. Después podrá cerrar “{0}”.',
  'company.unit.ended': 'La organización se cerró.',
  'company.unit.choosePlaces': 'Elegir ubicaciones',
  'company.unit.noPlaces': 'Todavía no hay ubicaciones',
  'company.unit.noPlacesText':
    'Solo se le pueden asignar personas que trabajan en una de sus ubicaciones.',

  'company.unit.status': 'Estado',
  'company.unit.status.ACTIVE': 'Activa',
  'company.unit.status.LEAVE': 'De licencia',
  'company.unit.place': 'Trabaja en',
  'company.unit.nobody': 'Todavía no hay nadie asignado',
  'company.unit.nobodyText': 'Asigne a personas que trabajan en una de sus ubicaciones.',
  'company.unit.assign': 'Asignar personas',
  'company.unit.assignTo': 'Asignar personas a {0}',
  'company.unit.assignText': 'Dejarán la organización en la que están ahora.',
  'company.unit.assigned': 'Las personas están asignadas.',
  'company.unit.nobodyElse': 'No queda nadie por asignar',
  'company.unit.nobodyElseText':
    'Todos los que trabajan en sus ubicaciones ya están asignados a ella.',
  'company.unit.movedBefore':
    'Ya asignados por su intento anterior: {0}. Si es un error, asígnelos a su organización anterior. Para asignar a los demás, inténtelo de nuevo.',
  'company.unit.nobodyChosen': 'Elija al menos a una persona.',
};
