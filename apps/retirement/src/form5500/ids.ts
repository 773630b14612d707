/** Test ids. */
export const form5500TestIds = {
  HEADER: { SUBTITLE: 'form5500.header.subtitle' },
  /** Followed by the id of the page. */
  REVIEW_LIST: {
    SECTION_TITLE: 'form5500.reviewList.sectionTitle',
    SECTION_STATUS: 'form5500.reviewList.sectionStatus',
    SECTION_BUTTON: 'form5500.reviewList.sectionButton',
  },
  /** Followed by the id of the section. */
  SECTION: {
    EDIT: 'form5500.section.edit',
    SAVE: 'form5500.section.save',
    CANCEL: 'form5500.section.cancel',
    ADD: 'form5500.section.add',
    REMOVE_ALL: 'form5500.section.removeAll',
    BOLD_HEADER: 'form5500.section.boldHeader',
    NOT_APPLICABLE: 'form5500.section.notApplicable',
  },
  /** Followed by the id of the grouping. */
  GROUPING: {
    QUESTIONS: 'form5500.grouping.questions',
    CHECKBOXES: 'form5500.grouping.checkboxes',
    REQUIREMENTS: 'form5500.grouping.requirements',
  },
  /** Followed by the key of the answer. */
  CONTROL: {
    TEXT: 'form5500.control.text',
    AREA: 'form5500.control.area',
    DATE: 'form5500.control.date',
    NUMERIC: 'form5500.control.numeric',
    CHECKBOX: 'form5500.control.checkbox',
    RADIO: 'form5500.control.radio',
    ZIP: 'form5500.control.zip',
    SUMMARY: 'form5500.control.summary',
    /** Followed by the id of the section. */
    PHONE: 'form5500.control.phone',
  },
} as const;
