import { rightCodes } from '@vandrel/framework/rights';
import { guardedFieldRights } from '@vandrel/people/codes';
import type { Key } from '../texts/en';

interface PersonalField {
  /** The id and the name are stored in the files of forms, so they can't change. */
  id: string;
  name: string;
  /**
   * The right that is needed to see this data. Without it, the user can't add the field to a form.
   */
  securityGuid?: string;
  /** The value that the preview of a form shows. */
  sample: string;
}

/** The personal data that the portal can fill into a form. */
export const personalFields: readonly { title: Key; fields: readonly PersonalField[] }[] = [
  {
    title: 'documents.personal.name',
    fields: [
      { id: 'FULL_NAME', name: 'Full Name', sample: 'Robin A. Example Jr.' },
      { id: 'FIRST_NAME', name: 'First Name', sample: 'Robin' },
      { id: 'MIDDLE_INITIAL', name: 'Middle Initial', sample: 'A' },
      { id: 'LAST_NAME', name: 'Last Name', sample: 'Example' },
      { id: 'FIRST_NAME_TO_GO_BY', name: 'First Name To Go By', sample: 'Rob' },
      { id: 'LAST_NAME_TO_GO_BY', name: 'Last Name To Go By', sample: 'Example' },
      {
        id: 'TAXPAYER_ID',
        name: 'Taxpayer ID',
        securityGuid: guardedFieldRights.taxId,
        sample: '000-00-0000',
      },
      {
        id: 'TAXPAYER_ID_MASKED',
        name: 'Taxpayer ID Masked',
        securityGuid: guardedFieldRights.taxId,
        sample: 'XXX-XX-0000',
      },
    ],
  },
  {
    title: 'documents.personal.address',
    fields: [
      { id: 'ADDRESS_LINE_1', name: 'Address Line 1', sample: '12 Sample Street' },
      { id: 'ADDRESS_LINE_2', name: 'Address Line 2', sample: 'Suite 3' },
      { id: 'PO_BOX', name: 'PO Box', sample: 'P.O. Box 45' },
      { id: 'CITY', name: 'City', sample: 'Sampleton' },
      { id: 'STATE_PROVINCE', name: 'State Province', sample: 'Oregon' },
      { id: 'ZIP_POSTAL_CODE', name: 'Zip Postal Code', sample: '97000-0001' },
      { id: 'COUNTRY', name: 'Country', sample: 'United States' },
    ],
  },
  {
    title: 'documents.personal.work',
    fields: [
      { id: 'EMPLOYEE_ID', name: 'Employee ID', sample: '1234' },
      { id: 'POSITION', name: 'Position', sample: 'Baker' },
      { id: 'ORGANIZATION', name: 'Organization', sample: '100 Bakery' },
      { id: 'LOCATION', name: 'Location', sample: 'Main Street' },
      { id: 'SUPERVISOR', name: 'Supervisor', sample: 'Kim B. Sample Sr.' },
      { id: 'FULL_TIME_PART_TIME', name: 'Full Time Part Time', sample: 'Full time' },
      { id: 'ORIGINAL_HIRE_DATE', name: 'Original Hire Date', sample: 'Mar 05, 2024' },
      { id: 'RECENT_HIRE_DATE', name: 'Recent Hire Date', sample: 'Mar 05, 2024' },
    ],
  },
  {
    title: 'documents.personal.pay',
    fields: [
      { id: 'PAY_FREQUENCY', name: 'Pay Frequency', sample: 'Weekly' },
      { id: 'PAY_RATE_1', name: 'Pay Rate 1', securityGuid: rightCodes.pay, sample: '$20.00' },
      { id: 'PAY_RATE_1_DESC', name: 'Pay Rate 1 Desc', sample: 'Hourly rate' },
      { id: 'PAY_RATE_2', name: 'Pay Rate 2', securityGuid: rightCodes.pay, sample: '$25.00' },
      { id: 'PAY_RATE_2_DESC', name: 'Pay Rate 2 Desc', sample: 'Night shift' },
      { id: 'STANDARD_HOURS', name: 'Standard Hours', sample: '40' },
      { id: 'STANDARD_OVERTIME', name: 'Standard Overtime', sample: '5' },
    ],
  },
];

/**
 * The rights that are needed to see protected data. Each right is its own key, as `useRights`
 * expects.
 */
export const guardsOfFields: Readonly<Record<string, string>> = Object.fromEntries(
  personalFields.flatMap(({ fields }) =>
    fields.flatMap(({ securityGuid }) => (securityGuid ? [[securityGuid, securityGuid]] : [])),
  ),
);

export const personalFieldOf = (id: string | undefined): PersonalField | undefined =>
  personalFields.flatMap(({ fields }) => fields).find((field) => field.id === id);
