export const en = {
  'workerTasks.header': 'New hire tasks',
  'workerTasks.cancel': 'Close',
  'workerTasks.save': 'Save',
  'workerTasks.headerTitle': 'You can’t change these tasks here',
  'workerTasks.headerInfo':
    'They depend on your company’s services with us. Ask us if something should change.',
  'workerTasks.cardNewHireSettingHeader': 'New hires',
  'workerTasks.cardNewHireUseTheseTasks': 'Everyone you add is asked to do this.',
  'workerTasks.cardRehireSettingHeader': 'Rehires',
  'workerTasks.cardRehireUseTheseTasks': 'Everyone you rehire is asked to do this.',
  'workerTasks.notOffered': 'For now, no one is asked to do this.',
  'workerTasks.given': 'Assigned',
  'workerTasks.notGiven': 'Not assigned',
  'workerTasks.task.PERSONAL': 'Personal information',
  'workerTasks.task.FEDERAL_TAXES': 'Federal tax form (W-4)',
  'workerTasks.task.STATE_TAXES': 'State taxes',
  'workerTasks.task.EMERGENCY_CONTACTS': 'Emergency contacts',
  'workerTasks.task.DIRECT_DEPOSIT': 'Direct deposit form',
  'workerTasks.task.EEO': 'Equal opportunity questions',
  'workerTasks.task.FORM_I9': 'Form I-9',
  'workerTasks.task.ONBOARDING_DOCUMENTS': 'Documents from your company',
  'workerTasks.task.PEO_DOCUMENTS': 'Documents from your PEO',
  'workerTasks.task.WORK_OPPORTUNITY_TAX_CREDIT': 'Tax credit questions',
  'workerTasks.task.HNB_NEWLY_ELIGIBLE': 'Health benefits enrollment',
  'workerTasks.task.HNB_ANNUAL_ENROLLMENT': 'Annual health benefits enrollment',
};

export type WorkerTaskKey = keyof typeof en;
