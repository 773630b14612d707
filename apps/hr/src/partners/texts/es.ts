import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.humanresources.components.compliance.complianceAssistanceTileCard.title':
    'Informes de datos de empleo',
  'vandrel.app.humanresources.components.compliance.complianceAssistanceTileCard.viewLink':
    'Vea qué abarca su informe EEO-1.',
  'vandrel.app.humanresources.connect.company.launchCard.label': 'Asuntos',
  'vandrel.app.humanresources.connect.company.launchCard.button.openIssues':
    'Vea qué se ha informado y quién se ocupa.',
  'vandrel.app.humanresources.connect.company.launchCard.button.setup':
    'Todavía nadie se ocupa de los asuntos.',
  'partners.issuesFailed': 'No pudimos averiguar si hay asuntos.',
  'partners.compliance': 'Informes de datos de empleo',
  'partners.compliance.covers': 'Empresas y ubicaciones',
  'partners.compliance.text': 'Su informe EEO-1 los abarca.',
  'partners.compliance.none': 'Su informe EEO-1 aún no abarca ninguna empresa',
  'partners.issues': 'Asuntos',
  'partners.issues.none': 'No se ha informado ningún asunto',
  'partners.issues.notSetUp': 'Todavía nadie se ocupa de los asuntos',
  'partners.issues.setUpBy':
    'Su contacto en nuestro equipo configura quién se ocupa de los asuntos y qué se puede informar.',
  'partners.issues.contacts': 'Mostrar sus contactos',
  'partners.issues.refused': 'Solo quienes se ocupan de los asuntos de su empresa pueden verlos',
  'partners.issues.nobody': 'Sin asignar',
  'partners.issues.owned': 'Asignados',
  'partners.issues.attention': 'Requieren atención',
  'partners.issues.OPEN': 'Abierto',
  'partners.issues.IN_PROGRESS': 'En curso',
  'partners.issues.WAITING': 'En espera',
  'partners.issues.RESOLVED': 'Resuelto',
  'partners.formI9': 'Formulario I-9',
  'partners.formI9.text':
    'La elegibilidad para trabajar de los empleados nuevos se verifica en el sitio de un socio',
  'partners.formI9.refused':
    'Los administradores de su empresa verifican la elegibilidad para trabajar de los empleados nuevos',
  'partners.formI9.open': 'Abrir el sitio del socio',
};
