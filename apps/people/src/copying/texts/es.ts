import type { Key } from './en';

export const es: Record<Key, string> = {
  'people.copying.link': 'Copiar a otra empresa',
  'people.copying.header.backToCompanyDirectory': 'Volver al personal',
  'people.copying.header.mainHeader': 'Copiar personas a otra empresa',
  'people.copying.newCopyContainer.title': 'Hacer una copia nueva',
  'people.copying.newCopyContainer.description':
    'Si alguien trabaja para varias de sus empresas, agréguelo una sola vez. Elija a las personas y la empresa, y las copiaremos allí.',
  'people.copying.newCopyContainer.link': 'Copiar personas',
  'people.copying.previousCopiesContainer.header': 'Copias anteriores',
  'people.copying.previousCopiesContainer.subHeader': 'Desde esta empresa y hacia ella',
  'people.copying.previousCopiesContainer.empty': 'Todavía no se ha copiado a nadie',
  'people.copying.jobName': 'De {0} a {1}',
  'people.copying.progress': '{0} de {1} copiadas',
  'people.copying.status.WAITING': 'Pendiente',
  'people.copying.status.IN_PROGRESS': 'En curso',
  'people.copying.status.COMPLETED': 'Lista',
  'people.copying.status.COMPLETED_WITH_ERRORS': 'Algunas fallaron',
  'people.copying.status.FAILED': 'Falló',

  'people.copying.newJobHeaderView.backToOverviewButtonText': 'Volver a las copias',
  'people.copying.newJobHeaderView.header': 'Copiar personas de',
  'people.copying.companyContainer.title': 'Copiar a',
  'people.copying.companySelectInput.selectCompanyText': 'Empresa',
  'people.copying.companySelectInput.selectPlaceholderText': 'Elija una empresa',
  'people.copying.companySelectInput.validation.required':
    'Elija la empresa a la que quiere copiarlas.',
  'people.copying.companyContainer.pay':
    'Revise allí su pago antes de procesar la nómina. También se copia: ambas empresas pagarían un salario completo.',
  'people.copying.former': '¿Copiar también a quienes ya se fueron?',
  'people.copying.formerText':
    'Ya no están en esta empresa: {0}. Una vez copiados, cuentan como personal de la otra empresa y se les puede pagar allí.',
  'people.copying.formerYes': 'Copiarlos también',
  'people.copying.known': '¿Copiar a personas que quizá ya están allí?',
  'people.copying.knownText':
    'En la otra empresa ya trabajan personas con estos nombres: {0}. Si las copia de nuevo, podrían cobrar dos veces.',
  'people.copying.noCompany': 'No hay otras empresas',
  'people.copying.noCompanyText':
    'Solo puede copiar personas a empresas cuyo personal usted también administra.',
  'people.copying.peopleSelectContainer.title': 'Personas',
  'people.copying.peopleSelectContainer.selectPeopleButtonText': 'Elegir personas',
  'people.copying.peopleSelectContainer.noSelectionText': 'Todavía no ha elegido a nadie.',
  'people.copying.peopleSelectContainer.validation.required': 'Elija al menos a una persona.',
  'people.copying.selectedPeopleList.id': 'ID:',
  'people.copying.selectedPeopleList.remove': 'Quitar',
  'people.copying.peopleSelectDialog.title': 'Elegir personas',
  'people.copying.peopleSelectDialog.confirm': 'Usar estas personas',
  'people.copying.peopleSelectDialog.most': 'Puede copiar hasta {0} personas a la vez.',
  'people.copying.peopleSelectDialog.largeClient.caption':
    'Hay demasiadas personas para mostrarlas',
  'people.copying.peopleSelectDialog.largeClient.description': 'Búsquelas por nombre o ID.',
  'people.copying.peopleSelectDialog.empty.caption': 'Todavía no trabaja nadie aquí',
  'people.copying.peopleSelectDialog.empty.description':
    'Agregue personas a esta empresa antes de copiarlas.',
  'people.copying.optionsContainer.title': 'Opciones',
  'people.copying.optionsContainer.sendQuonAccountInvitation.title': 'Invitación',
  'people.copying.optionsContainer.sendQuonAccountInvitation.description':
    'Con una cuenta, las personas pueden ver su pago y sus documentos.',
  'people.copying.optionsContainer.sendQuonAccountInvitation.value':
    'Invitarlas a crear una cuenta',
  'people.copying.optionsContainer.assignOnboardingTasks.title': 'Incorporación',
  'people.copying.optionsContainer.assignOnboardingTasks.description':
    'La empresa tiene tareas de incorporación para los empleados nuevos.',
  'people.copying.optionsContainer.assignOnboardingTasks.value': 'Asignar estas tareas',
  'people.copying.start': 'Copiar',
  'people.copying.started': 'Las estamos copiando. Puede salir de esta página.',

  'people.copying.header.back': 'Volver a las copias',
  'people.copying.mainHeader': 'Copia de {0} a {1}',
  'people.copying.header.joblessHeader': 'Personas copiadas',
  'people.copying.missingJobContext.caption': '¿Qué copia quiere ver?',
  'people.copying.missingJobContext.action': 'Mostrar todas las copias',
  'people.copying.people': 'Personas copiadas',
  'people.copying.reason.ALREADY_THERE': 'Ya trabaja allí',
  'people.copying.reason.NO_TAX_ID': 'No tiene número fiscal. Sin él no se puede agregar a nadie',
};
