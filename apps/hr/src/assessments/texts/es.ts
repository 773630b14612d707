import type { Key } from './en';

export const es: Record<Key, string> = {
  'assessments.fillIn': 'Completar una evaluación',
  'assessments.employee': 'Mis evaluaciones',
  'assessments.employee.open': 'Abrir mis evaluaciones',
  'assessments.mine': 'Todas mis evaluaciones',
  'assessments.theirs': 'Evaluaciones de desempeño',
  'assessments.waiting': '{0} evaluaciones requieren su atención',
  'assessments.waiting.one': 'Una evaluación requiere su atención',
  'assessments.waiting.none': 'Ninguna evaluación requiere su atención',
  'assessments.toReview': 'Por completar',
  'assessments.toReview.none': 'No hay evaluaciones por completar',
  'assessments.toReview.none.text':
    'Las evaluaciones en las que participa aparecen aquí cuando se abren.',
  'assessments.toAcknowledge': 'Por leer y confirmar',
  'assessments.toChoose': 'Elegir compañeros',
  'assessments.chosenFor': 'Elegidos para {0} de {1}',
  'assessments.yourself': 'Autoevaluación',
  'assessments.due': 'Vence el {0}',
  'vandrel.app.humanresources.performanceReview.drawer.dueToday.label': 'Vence hoy',
  'vandrel.app.humanresources.performanceReview.drawer.dueTomorrow.label': 'Vence mañana',
  'vandrel.app.humanresources.performanceReview.drawer.dueThisWeek.label': 'Vence el {0}',
  'vandrel.app.humanresources.performanceReview.assessmentsToAcknowledgeCard.dueToday.label':
    'Confirme hoy',
  'vandrel.app.humanresources.performanceReview.assessmentsToAcknowledgeCard.dueTomorrow.label':
    'Confirme a más tardar mañana',
  'vandrel.app.humanresources.performanceReview.assessmentsToAcknowledgeCard.dueThisWeek.label':
    'Confirme a más tardar el {0}',
  'vandrel.app.humanresources.performanceReview.assessmentsToAcknowledgeCard.overdue.label':
    'Vencida',
  'vandrel.app.humanresources.views.prEmployeeView.mobile.getStarted.link': 'Empezar',
  'vandrel.app.humanresources.views.prEmployeeView.mobile.continue.link': 'Continuar',
  'vandrel.app.humanresources.edit.label': 'Cambiar',
  'assessments.failed': 'La evaluación no se cargó',
  'assessments.over': 'Esta evaluación está cerrada',
  'assessments.over.text': 'Ya se envió o su plazo terminó.',
  'assessments.section': 'Sección {0}',
  'assessments.written': 'Su respuesta',
  'assessments.noAnswer': 'Aquí no hay nada que responder.',
  'assessments.scoreMissing': 'Elija una puntuación.',
  'assessments.saved': 'Guardado. Puede terminarla más tarde.',
  'assessments.submit': 'Enviar',
  'assessments.submitted': 'La evaluación se envió.',
  'assessments.asFirstSent':
    'La evaluación se envió como la mandó la primera vez, sin los cambios posteriores.',
  'assessments.acknowledgedBefore':
    'Ya la había confirmado con su primer comentario. Los cambios posteriores no están incluidos.',
  'assessments.print': 'Guardar e imprimir',
  'assessments.printOnly': 'Imprimir',
  'assessments.notes': 'Notas 1:1',
  'assessments.average': 'Puntuación promedio',
  'assessments.total': 'Total',
  'assessments.ofPercent': '{0} de {1}%',
  'vandrel.app.humanresources.performanceReview.assessmentSummaryCard.header':
    'Puntuación hasta ahora',
  'vandrel.app.humanresources.performanceReview.assessmentSummaryCard.headerDrawer': 'Puntuación',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.header':
    'Quién puede ver esto',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.subHeader':
    'La persona evaluada también puede verlo.',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.visibleUponCompletion':
    'En cuanto usted lo envíe',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.visibleTomorrow':
    'A partir de mañana',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.visibleOnDate':
    'A partir del {0}',
  'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt.title':
    '¿Enviar esta evaluación?',
  'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt.body':
    'Después no podrá cambiar sus respuestas.',
  'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt.cancelButton.text':
    'Todavía no',
  'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt.submitButton.text':
    'Sí, enviar',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.title.assessmentType.manager':
    'Evaluación del gerente',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.title.assessmentType.self':
    'Autoevaluación',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.title.assessmentType.peer':
    'Evaluación de un compañero',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.content.assessmentReopened.toast.success.text':
    'La evaluación está abierta de nuevo.',
  'assessments.reopen': 'Reabrir',
  'assessments.about': 'Sobre',
  'assessments.by': 'Escrita por',
  'assessments.completedOn': 'Terminada',
  'assessments.acknowledgedOn': 'Leída y confirmada',
  'assessments.acknowledge': 'Confirmar',
  'assessments.acknowledge.title': 'Confirme que ha leído esto',
  'assessments.acknowledge.text':
    'Puede confirmarlo al final, hasta el {0}. No significa que esté de acuerdo.',
  'assessments.acknowledge.overdue':
    'Vencía el {0}. Todavía puede confirmarlo al final. No significa que esté de acuerdo.',
  'assessments.rewritten':
    'Esta evaluación cambió desde que la abrió. Lea lo nuevo antes de confirmar.',
  'assessments.acknowledged': 'Gracias. Su supervisor puede ver que la ha leído.',
  'assessments.notAcknowledged': 'Aún sin confirmar',
  'assessments.comment': 'Su comentario (opcional)',
  'assessments.finalComment': 'Comentario sobre la evaluación',
  'assessments.today': 'Hoy',
  'assessments.yesterday': 'Ayer',
  'assessments.nothingWritten': 'No se escribió nada.',
  'assessments.supervisorComments': 'Comentarios del supervisor',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.supervisorCommentCard.showMore':
    'Mostrar más',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.supervisorCommentCard.showLess':
    'Mostrar menos',
  'assessments.goals': 'Objetivos acordados',
  'assessments.goals.none': 'No se acordaron objetivos.',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.HroAcknowledgementsCard.title':
    'Firmada por',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.header.name':
    'Nombre',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.header.role':
    'Función',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.header.acknowledgedDate':
    'Firmada el',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.emptyState.title':
    'Todavía no hay firmas',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.emptyState.description':
    'Aquí aparecen las personas que firman esta evaluación.',
  'assessments.role.employee': 'Empleado',
  'assessments.role.supervisor': 'Supervisor',
  'assessments.role.manager': 'Gerente',
  'assessments.reviewers.self': 'Autoevaluación',
  'assessments.reviewers.manager': 'Evaluación del gerente',
  'assessments.reviewers.peer': 'Evaluaciones de compañeros',
  'assessments.reviewers.none': 'Todavía nadie participa en esta evaluación',
  'assessments.nobody': 'Todavía nadie',
  'assessments.read': 'Leer',
  'assessments.handOn': 'Reasignar',
  'assessments.handOn.to': '¿Quién debe completarla?',
  'assessments.candidatesFailed': 'La lista de personas no se cargó',
  'vandrel.app.humanresources.performanceReview.reviewersDrawer.managerReview.reassign.toast.success.text':
    'La evaluación se reasignó.',
  'assessments.tab.Active': 'En curso',
  'assessments.tab.Past': 'Anteriores',
  'assessments.none.Active': 'No hay evaluaciones abiertas',
  'assessments.none.Past': 'No hay evaluaciones anteriores',
  'assessments.peers.saved': 'Los compañeros están elegidos.',
  'assessments.peers.questions': 'Preguntas para los compañeros',
  'assessments.peers.add': '+ Agregar',
  'assessments.peers.of': 'Compañeros de {0}',
  'assessments.peers.none': 'Todavía no ha elegido a nadie',
  'assessments.peers.begun': 'Ya empezó',
  'assessments.peers.unseen': 'personas que usted no ve: {0}',
  'assessments.tile.none': 'Todavía no hay evaluaciones',
  'vandrel.app.humanresources.views.performanceView.title': 'Evaluaciones de desempeño',
  'vandrel.app.humanresources.tile.performance.emptyState.footerLabel': 'Ir a las evaluaciones',
  'vandrel.app.humanresources.tile.performance.footerLabel': 'Todas las evaluaciones',
  'vandrel.app.humanresources.tile.performance.review.mostRecent': 'Evaluación más reciente',
  'vandrel.app.humanresources.tile.performance.review.inProgress': 'Evaluación en curso',
  'vandrel.app.humanresources.tile.performance.review.period': 'Período evaluado: {0}',
  'vandrel.app.humanresources.tile.performance.manager.review.label': 'Gerente',
  'vandrel.app.humanresources.tile.performance.self.review.label': 'Empleado',
  'vandrel.app.humanresources.tile.performance.peer.review.label': 'Compañeros',
  'vandrel.app.humanresources.tile.performance.review.value.writtenReview': 'Por escrito',
};
