import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.workers.list': 'Lista de personas',
  'setup.workers.list.text':
    'Incluye a todos los empleados y contratistas. Agregue al menos a una persona para continuar.',
  'setup.workers.name': 'Nombre',
  'setup.workers.kind': 'Tipo',
  'setup.workers.employees': 'Empleados',
  'setup.workers.contractors': 'Contratistas',
  'setup.workers.import': 'Importar',
  'setup.workers.add': 'Agregar',
  'setup.workers.add.EMPLOYEE': 'Empleado (W-2)',
  'setup.workers.add.INDEPENDENT_CONTRACTOR': 'Contratista individual (1099)',
  'setup.workers.add.COMPANY_CONTRACTOR': 'Empresa contratista',
  'setup.workers.none': 'Aquí aparecerán las personas que agregue',
  'setup.workers.none.text': 'Agréguese a sí mismo si es contratista o empleado.',
  'setup.workers.tooMany': 'Su empresa tiene demasiadas personas para esta lista',
  'setup.workers.tooMany.text':
    'Puede agregar más y continuar. La lista completa está en Personal.',
};
