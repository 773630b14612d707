/** Test ids. */
export const ids = {
  FINDINGS: {
    PANEL: 'form5500.dolErrors.panel',
    MESSAGE: 'form5500.dolErrors.message',
    DISMISS: 'form5500.dolErrors.dismiss',
    /** Followed by the id of the section. */
    SECTIONS: 'form5500.dolErrors.sections',
  },
  /** Followed by the position among the visible questions. */
  PREREQUISITE_QUESTION: 'form5500.prerequisiteQuestion',
  ATTACHMENTS: {
    TYPES_DIALOG: 'form5500.attachments.typesDialog',
    NO_AO_DIALOG: 'form5500.attachments.noAoDialog',
  },
  SUBMIT_FORM: {
    PREVIEW: 'form5500.submitForm.preview',
    /** Followed by the type of the signer. The element around a field has ".field" at the end. */
    NAME: 'form5500.submitForm.name',
    ID: 'form5500.submitForm.id',
    PIN: 'form5500.submitForm.pin',
    MORE_SIGNERS: 'form5500.submitForm.moreSigners',
    LEARN_MORE: 'form5500.submitForm.learnMore',
    BACK: 'form5500.submitForm.back',
    SUBMIT: 'form5500.submitForm.submit',
  },
  SUBMIT_CONFIRM: {
    DOWNLOAD: 'form5500.submitConfirm.download',
    VIEW_STATUS: 'form5500.submitConfirm.viewStatus',
  },
  COMPLIANCE: {
    BANNER: 'compliance.form5500.banner',
    BANNER_STATUS: 'compliance.form5500.banner.status',
    BANNER_BUTTON: 'compliance.form5500.banner.button',
    POOLED_REPORT: 'compliance.form5500.pooledReport',
    /** Followed by the id of the return. */
    OPEN: 'compliance.form5500.open',
    REPORT: 'compliance.form5500.report',
    FORM_8955: 'compliance.form8955.open',
    /** Followed by the type of the specialist. */
    SPECIALIST: 'compliance.specialist',
  },
  /** The first part of the test ids of all fields. */
  FORM_8955: 'form8955',
} as const;
